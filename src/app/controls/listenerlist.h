// Lists of functions that data texts append to, to hear what native listeners hear.
#pragma once
#include "base/log.h"
#include "script/value.h"

// `listen` takes a native listener and is called once.
template <auto listen>
script::Table ListenerList() {
    static const script::Table functions = [] {
        const script::Table list = script::Table::New();
        listen([list](auto&... nodes) {
            for (int i = 1; i <= list.Length(); ++i)
                base::Guarded("listener", [&] { list.Func(i)(nodes.Self()...); });
        });
        return list;
    }();
    return functions;
}
