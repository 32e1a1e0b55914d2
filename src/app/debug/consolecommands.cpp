#include <sstream>

#include "app/debug/devprint.h"
#include "app/debug/remoteconsole.h"
#include "app/models/guide/guidemgr.h"
#include "base/files.h"
#include "base/format.h"
#include "engine/engine.h"
#include "engine/layout.h"
#include "engine/node.h"
#include "engine/picture.h"
#include "packages/mvc/viewclass.h"
#include "rules/records/playerdatamgr.h"

namespace {

std::string LastLogLines(int count) {
    std::string text;
    int last = DevPrint.GetPrintAmount();
    for (int i = std::max(1, last - count + 1); i <= last; ++i)
        if (auto line = DevPrint.GetPrintLine(i)) text += line->log + "\n";
    return text;
}

void Describe(const engine::Node& node, int depth, std::string& text) {
    text += std::string(depth * 2, ' ') + (node.Name().empty() ? "-" : node.Name()) +
            (node.IsVisible() ? "\n" : " (hidden)\n");
    for (const auto& child : node.Children()) Describe(*child, depth + 1, text);
}

std::string DescribeRecords(const std::string& tag) {
    std::string text;
    auto& data = GetManager<PlayerDataMgr>();
    if (tag.empty()) {
        for (const std::string& name : data.Tags())
            text += base::Format("%s %d\n", name, data.GetPlayerDataAmount(name));
        return text;
    }
    for (const RecordPtr& record : data.GetPlayerDataAll(tag)) {
        text += std::to_string(record->dataId());
        for (const auto& column : record->schema().columns)
            text += " " + column.name + "=" + record->Get(column.name).AsValue().Text();
        text += "\n";
    }
    return text;
}

}  // namespace

std::string RunConsoleCommand(const std::string& line) {
    std::istringstream words(line);
    std::string command, argument, text;
    words >> command >> argument;
    if (command == "log") return LastLogLines(argument.empty() ? 30 : std::atoi(argument.c_str()));
    if (command == "records") return DescribeRecords(argument);
    if (command == "guide") return Guides().Explain();
    if (command == "pictures") return engine::ThePictures().Describe();
    if (command == "reload") {
        base::TheFiles().ForgetFoundPaths();
        engine::ForgetLayouts();
        return "views that open from now on read their layout files again";
    }
    if (command == "views") {
        for (const std::string& name : ViewClass::Names()) text += name + "\n";
        return text;
    }
    if (command == "scenes") {
        for (const auto& scene : engine::TheEngine().Scenes()) Describe(*scene, 0, text);
        return text;
    }
    return "log [lines]  records [tag]  scenes  views  pictures  guide  reload";
}
