// How long it takes to build screens and to scroll lists.
#include <benchmark/benchmark.h>

#include "engine/engine.h"
#include "engine/layout.h"
#include "engine/scene.h"
#include "engine/tableview.h"

using namespace engine;

static void BuildLayout(benchmark::State& state, const char* name) {
    LoadLayout(name);  // loads the layout's file and pictures before the measurement
    int before = Node::Count(), nodes = 0;
    for (auto _ : state) {
        NodePtr root = LoadLayout(name);
        nodes = Node::Count() - before;
        benchmark::DoNotOptimize(root);
    }
    state.counters["nodes"] = nodes;
}
BENCHMARK_CAPTURE(BuildLayout, cell, "ui/base/base_drop.csb");
BENCHMARK_CAPTURE(BuildLayout, dialog, "ui/base/alert_confirm_barrack.csb");
BENCHMARK_CAPTURE(BuildLayout, everyElement, "ui/debug/elements.csb");

static void ScrollList(benchmark::State& state) {
    auto scene = New<Scene>();
    TheEngine().RunScene(scene);
    auto table = New<TableView>(Size{600, 500});
    scene->AddChild(table);
    table->SetSource({[] { return 10000; }, [](int) { return Size{600, 110}; },
                      [](TableView& list, int) {
                          CellPtr cell = list.TakeFreeCell();
                          if (!cell) {
                              cell = New<TableCell>();
                              cell->AddChild(LoadLayout("ui/base/base_drop.csb"));
                          }
                          return cell;
                      },
                      nullptr});
    float y = table->MinimumOffset().y;
    for (auto _ : state) {
        table->SetOffset({0, y += 37});
        if (y > 0) y = table->MinimumOffset().y;
    }
}
BENCHMARK(ScrollList);
