#include "app/models/editor/simulator/levelvalue.h"

#include "base/format.h"

std::string Number(double value) { return base::NumberText(value + 0.0); }  // avoids "-0"

LevelValue formatLevelValue(const script::Value& formula, const std::string& mode) {
    LevelValue result;
    script::Function value = formula.AsFunction();
    if (!value) return result;
    double low, middle, high;
    try {
        result.first = low = value(1).Number();
        middle = value(100).Number();
        high = value(10000).Number();
    } catch (const script::Error&) {
        return result;
    }
    double unit = mode == "percent" ? 100 : mode == "second" ? 1000 : 1;
    const char* ending = mode == "percent" ? "%" : mode == "second" ? "秒" : "";
    bool isKnown = unit != 1 || mode == "absolute", isPositive = low > 0;
    double sign = isPositive ? 1 : -1, step = (high - low) / 9999;
    std::string start = isPositive ? "+" : "-";
    if (!isKnown) return result;
    if (high != low && step == (middle - low) / 99)
        result.text =
            start + "${" + Number(sign * low / unit) + "+(lv-1)*" + Number(sign * step / unit) + "}" + ending;
    else if (mode != "second")
        result.text = start + Number(sign * low / unit) + ending;
    return result;
}
