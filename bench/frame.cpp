// Compares applying a sync of 10,000 records with parsing the same rows as JSON. Also measures filtered
// queries, and opening and closing a view of 100 nodes.
#include <benchmark/benchmark.h>

#include <nlohmann/json.hpp>

#include "app/controls/app.h"
#include "base/log.h"
#include "engine/engine.h"
#include "engine/scene.h"
#include "native/netmsg.h"
#include "native/tags/session.h"
#include "rules/records/playerdatamgr.h"

namespace {

constexpr int recordCount = 10000;

PlayerDataMgr& Data() {
    static bool quiet = (base::SetPrintFunc([](const std::string&) {}), true);
    (void)quiet;
    return GetManager<PlayerDataMgr>();
}

// Returns a sync message with all rows of "item", as if the server sent the whole table. Messages with
// another `stack` differ in every row.
TqrNetMsg SyncMessage(int stack) {
    TqrNetMsg message(MSG_TAG::MsgTpLogicSyncData);
    message.Write(256).Write(1).Write("item").Write(static_cast<int64_t>(Data().Schema("item")->structtag));
    message.Write(recordCount);
    for (int id = 1; id <= recordCount; ++id) {
        message.Write(id);
        for (const auto& column : Data().Schema("item")->columns)
            message.Write(column.name == "tmplId" ? 1000 + id % 2000 : stack + id % 2);
    }
    message.Write(0);
    return message;
}

std::string JsonRows() {
    nlohmann::json rows = nlohmann::json::array();
    for (int id = 1; id <= recordCount; ++id) {
        nlohmann::json row{{"dataId", id}};
        for (const auto& column : Data().Schema("item")->columns)
            row[column.name] = column.name == "tmplId" ? 1000 + id % 2000 : 5;
        rows.push_back(std::move(row));
    }
    return rows.dump();
}

void FirstSync(benchmark::State& state) {
    TqrNetMsg message = SyncMessage(5);
    for (auto _ : state) {
        Data()._createSwap();
        Data().OnSyncData(message);
    }
    Data()._doSwap();
}
BENCHMARK(FirstSync)->Unit(benchmark::kMillisecond);

void LaterSync(benchmark::State& state) {
    TqrNetMsg messages[] = {SyncMessage(5), SyncMessage(6)};
    Data().OnSyncData(messages[0]);
    int turn = 0;
    for (auto _ : state) Data().OnSyncData(messages[++turn % 2]);
}
BENCHMARK(LaterSync)->Unit(benchmark::kMillisecond);

void SameRowsAsJson(benchmark::State& state) {
    std::string text = JsonRows();
    for (auto _ : state) {
        auto rows = nlohmann::json::parse(text);
        benchmark::DoNotOptimize(rows);
    }
}
BENCHMARK(SameRowsAsJson)->Unit(benchmark::kMillisecond);

void FilteredQuery(benchmark::State& state) {  // finds 5 of 10,000 records
    Data().OnSyncData(SyncMessage(5));
    if (Data().GetPlayerDataAmount("item", {{"tmplId", 1234}}) != 5)
        return state.SkipWithError("the records aren't there");
    for (auto _ : state) benchmark::DoNotOptimize(Data().GetPlayerDataAll("item", {{"tmplId", 1234}}));
}
BENCHMARK(FilteredQuery);

class HundredNodes : public ViewBase {
    void onCreate(CallArgs) override {
        for (int i = 0; i < 10; ++i) {
            auto row = engine::New<engine::Node>();
            for (int j = 0; j < 9; ++j) row->AddChild(engine::New<engine::Node>());
            AddChild(row);
        }
    }
};
const ViewClass view{"bench.view", {}, Make<HundredNodes>};

void OpenAndCloseView(benchmark::State& state) {
    Data();
    MyApp::Start();
    engine::TheEngine().RunScene(engine::New<engine::Scene>());
    for (auto _ : state) {
        ViewPtr shown = AppStatic->createView("bench.view");
        engine::TheEngine().RunningScene()->AddChild(shown);
        shown->RemoveFromParent();
        shown = nullptr;
        engine::TheEngine().RunFrame();
    }
}
BENCHMARK(OpenAndCloseView)->Unit(benchmark::kMicrosecond);

}  // namespace
