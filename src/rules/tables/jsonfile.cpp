#include "rules/tables/jsonfile.h"

#include "base/files.h"
#include "base/log.h"
#include "script/json.h"

script::Table ReadJsonFile(const std::string& name) {
    script::Table table;
    try {
        base::TheFiles().ReadWithFallback(
            name, [&](const std::string& text) { table = script::ReadJson(text, name).AsTable(); });
    } catch (const script::Error& error) {
        printMismatch("%s", error.what());
    }
    return table;
}
