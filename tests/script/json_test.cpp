#include "script/json.h"

#include <gtest/gtest.h>

using namespace script;

TEST(Json, SurvivesARoundTrip) {
    const std::string text = R"({"id":7,"list":[1,2.5,[],"x"],"名":"盾\n\"","on":true,"time":1700000000123})";
    Table table = ReadJson(text).AsTable();
    EXPECT_EQ(table.Text("名"), "盾\n\"");
    EXPECT_EQ(table.Sub("list").Length(), 4);
    EXPECT_EQ(table.Int("time"), 1700000000123);
    std::string written = WriteJson(table);
    EXPECT_EQ(written, R"({"id":7,"list":[1,2.5,{},"x"],"on":true,"time":1700000000123,"名":"盾\n\""})");
    EXPECT_EQ(WriteJson(ReadJson(written)), written);
    EXPECT_FALSE(ReadJson(R"({"gone":null})").AsTable().Has("gone"));
    for (const char* order : {"99999999999999", "1537581600123456789"})
        EXPECT_EQ(ReadJson(order).Text(), order);
}

TEST(Json, ErrorsNameFileAndLine) {
    struct Case {
        std::string text, error;
    };
    for (const Case& bad :
         {Case{"{\n\"a\": 1,\n}", "map/1.json:3: "}, Case{"", "map/1.json:1: "},
          Case{"[1] 2", "map/1.json:1: "}, Case{std::string(1000000, '['), "nested too deeply"}}) {
        try {
            ReadJson(bad.text, "map/1.json");
            ADD_FAILURE() << bad.text.substr(0, 20);
        } catch (const Error& error) {
            EXPECT_NE(std::string(error.what()).find(bad.error), std::string::npos) << error.what();
        }
    }
    Table loop = Table::New();
    loop.Set("self", loop);
    EXPECT_THROW(WriteJson(loop), Error);
    EXPECT_THROW(WriteJson(Function::Native([](Args) { return Value(); })), Error);
}
