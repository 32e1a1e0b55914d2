// Scrolls a list of many rows whose heights depend on their texts, as in the chat. The time should depend
// only on the visible rows.
#include <benchmark/benchmark.h>

#include "app/controls/app.h"
#include "app/controls/hugelistutil.h"
#include "base/log.h"
#include "engine/engine.h"
#include "engine/scene.h"
#include "engine/text.h"

using namespace engine;

namespace {

ListRows Rows(int64_t count) {
    ListRows rows;
    for (int64_t i = 0; i < count; ++i) {
        script::Table row = script::Table::New();
        row.Set("id", i);
        row.Set("text", std::string(static_cast<size_t>(20 + i * 7 % 90), 'x') + " " + std::to_string(i));
        rows.push_back(row);
    }
    return rows;
}

void Scroll(benchmark::State& state) {
    base::SetPrintFunc([](const std::string&) {});
    MyApp::Start();
    int64_t filled = 0;
    auto scene = New<Scene>("list");
    HugeListOptions options;
    options.make = [] {
        auto text = New<Text>("", 20);
        text->SetBreakAnywhere(true);
        text->SetWrapWidth(400);
        return text;
    };
    options.guess = [](const script::Value&) { return 50.f; };
    options.heightOf = [measure = options.make()](const script::Value& row, std::optional<float>) {
        auto& text = dynamic_cast<Text&>(*measure);
        text.SetText(row.AsTable().Text("text"));
        return text.GetSize().height;
    };
    options.keyOf = [](const script::Value& row) { return row.AsTable().Text("id"); };
    options.update = [&](Node& view, const script::Value& row, int) {
        ++filled;
        dynamic_cast<Text&>(view).SetText(row.AsTable().Text("text"));
    };
    auto list = New<HugeList>(Size{400, 500}, options, Rows(state.range(0)), true);
    scene->AddChild(list);
    TheEngine().SetScreenSize(designSize);
    TheEngine().RunScene(scene);
    TheEngine().Step(0.5);
    filled = 0;
    float place = list->MinimumOffset().y;
    for (auto _ : state) {
        place += 10;
        if (place > list->MaximumOffset().y) place = list->MinimumOffset().y;
        list->SetOffset({0, place});
        TheEngine().RunFrame();
    }
    state.counters["rows filled"] =
        benchmark::Counter(static_cast<double>(filled), benchmark::Counter::kAvgIterations);
}
BENCHMARK(Scroll)->Arg(20)->Arg(2000)->Arg(20000)->Unit(benchmark::kMicrosecond);

}  // namespace
