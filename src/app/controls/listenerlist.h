// Lists to which scripts in the data add functions, which are called like native listeners.
#pragma once
#include "base/log.h"
#include "script/value.h"

// `listen` registers a native listener and is called once.
template <auto listen>
script::Table ListenerList() {
    static const script::Table functions = [] {
        const script::Table list = script::Table::New();
        listen([list](auto&... nodes) {
            for (int i = 1; i <= list.Length(); ++i)
                base::RunGuarded("listener", [&] { list.Func(i)(nodes.Self()...); });
        });
        return list;
    }();
    return functions;
}
