// Conversion of the designers' spreadsheets into the game's tables.
#include <zip.h>

#include "app/models/editor/convert/droptemplate.h"
#include "app/models/editor/convert/hooks.h"
#include "app/models/editor/convert/workbook.h"
#include "app/models/editor/templateconvertor.h"
#include "app/views/editor/navmeshgenerator.h"
#include "editorgame.h"
#include "script/json.h"
#include "script/script.h"

using script::Table;

namespace {

struct Conversion : EditorGame {
    std::string folder;
    void SetUp() override {
        EditorGame::SetUp();
        folder = TheEditor().m_sWorkPath + "sheets";
    }
    void Write(const std::string& name, const std::string& text) const {
        base::Files::WritePath(folder + "/" + name, text);
    }
    // Writes a workbook as spreadsheet programs save it, with the texts apart from the cells that show them.
    void WriteWorkbook(const std::string& name, const std::string& sheet, const std::string& texts,
                       const std::string& rows) const {
        Write(name, "");
        std::filesystem::remove(folder + "/" + name);
        zip_t* zip = zip_open((folder + "/" + name).c_str(), ZIP_CREATE, nullptr);
        const std::vector<std::pair<std::string, std::string>> files{
            {"xl/workbook.xml",
             "<workbook xmlns:r='r'><sheets><sheet name='" + sheet + "' r:id='rId1'/></sheets></workbook>"},
            {"xl/_rels/workbook.xml.rels",
             "<Relationships><Relationship Id='rId1' Target='worksheets/sheet1.xml'/></Relationships>"},
            {"xl/sharedStrings.xml", "<sst>" + texts + "</sst>"},
            {"xl/worksheets/sheet1.xml", "<worksheet><sheetData>" + rows + "</sheetData></worksheet>"}};
        for (const auto& [file, text] : files)
            zip_file_add(zip, file.c_str(), zip_source_buffer(zip, text.data(), text.size(), 0), 0);
        ASSERT_EQ(zip_close(zip), 0);
    }
    // Writes a workbook with one sheet. In `cells`, "|" separates cells and "\n" separates rows.
    void WriteSheet(const std::string& name, const std::string& cells) const {
        std::string rows = "<row><c t='inlineStr'><is><t>";
        for (char c : cells) {
            if (c == '|')
                rows += "</t></is></c><c t='inlineStr'><is><t>";
            else if (c == '\n')
                rows += "</t></is></c></row><row><c t='inlineStr'><is><t>";
            else
                rows += c;
        }
        WriteWorkbook(name + ".xlsx", name, "", rows + "</t></is></c></row>");
    }
    static std::string Json(const script::Value& value) { return script::WriteJson(value); }
    static std::string Exported(const std::string& file) {
        return Json(RunDataFile(TheEditor().m_sExportPath + "res/config/" + file));
    }
    void Convert(const std::string& config) const {
        Write("config.json", config);
        Convertor().LoadConfig({folder + "/config.json"});
        Convertor().Convert();
    }
};

}  // namespace

TEST_F(Conversion, ASheetBecomesOneTableAndOneTablePerKey) {
    WriteWorkbook("items.xlsx", "item",
                  "<si><t>id</t></si><si><t>name</t></si><si><r><t>Old </t></r><r><t>\"Oak\"</t></r></si>",
                  "<row><c r='A1' t='s'><v>0</v></c><c r='B1' t='s'><v>1</v></c><c r='D1' "
                  "t='inlineStr'><is><t>code</t></is></c></row>"
                  "<row><c r='A2'><v>7</v></c><c r='B2' t='s'><v>2</v></c><c r='D2'><v>12</v></c></row><row/>"
                  "<row><c r='A4'><v>7</v></c></row><row><c r='A5'><v>9</v></c></row>");
    base::Files::WritePath(TheEditor().m_sExportPath + "res/config/item/3.lua", "{}");
    const std::string both = R"({"xlsConvertPath": [{"xlsPath": ")" + folder + R"(", "xlsOutPath": ")" +
                             folder +
                             R"(/out"}], "strColumn": "code",
        "divideRule": {"item": {"rules": [{"outpath": ""}, {"outpath": "item/", "divideby": "id", "iskey": true}]}},
        "initConfig": {"item.lua": {}}})";
    Convert(both);
    EXPECT_EQ(Exported("item.lua"), R"([{"code":"12","id":7,"name":"Old \"Oak\""},{"id":7},{"id":9}])");
    EXPECT_EQ(Exported("item/7.lua"), R"({"code":"12","id":7,"name":"Old \"Oak\""})");
    EXPECT_EQ(Exported("item/3.lua"), "null");  // its row was removed

    // Some programs leave out the cells' references, and the first row may be empty.
    WriteWorkbook("items.xlsx", "item", "",
                  "<row r='1'><c r='A1'/></row><row><c t='str'><v>id</v></c><c t='str'><v>price</v></c></row>"
                  "<row><c><v>4</v></c><c t='e'><v>#REF!</v></c></row>");
    const std::string rules = R"({"xlsConvertPath": [{"xlsPath": ")" + folder +
                              R"(/items.xlsx", "xlsOutPath": ")" + folder +
                              R"(/out"}], "divideRule": {"item": {"outpath": ""}}})";
    EXPECT_THROW(Convert(rules), script::Error) << "a formula with an error stops the conversion";
    EXPECT_EQ(Json(RunDataFile(folder + "/out/item.lua")), R"([{"id":4,"price":"#REF!"}])");
    WriteWorkbook("items.xlsx", "item", "", "<row><c t='str'><v>ID</v></c></row><row><c><v>4</v></c></row>");
    EXPECT_THROW(
        Convert(R"({"xlsConvertPath": [{"xlsPath": ")" + folder + R"(/items.xlsx", "xlsOutPath": ")" +
                folder + R"(/out"}], "divideRule": {"item": {"outpath": "item/", "divideby": "id"}}})"),
        script::Error);
    EXPECT_NE(Exported("item/7.lua"), "null") << "a wrong heading deletes no item";
    WriteWorkbook("items.xlsx", "item", "", "<row><c t='str'><v>id</v></c></row><row><c><v>4</v></c></row>");
    std::filesystem::remove(TheEditor().m_sExportPath + "res/config/item.lua");
    std::filesystem::create_directories(TheEditor().m_sExportPath + "res/config/item.lua/in the way");
    EXPECT_THROW(Convert(both), script::Error);
    EXPECT_NE(Exported("item/7.lua"), "null") << "a table that can't be written deletes no item";

    // The error names the file that can't be read. Data of an earlier conversion isn't used instead.
    Write("old.xls", "");
    for (const char* file : {"/old.xls", "/none.xlsx", "/items.xlsx"}) try {
            Convert(R"({"sheetName": "none", "xlsConvertPath": [{"xlsPath": ")" + folder + file +
                    R"(", "xlsOutPath": ")" + folder + R"(/out"}]})");
            ADD_FAILURE() << file;
        } catch (const script::Error& error) {
            EXPECT_NE(std::string(error.what()).find(file), std::string::npos) << error.what();
        }
}

TEST_F(Conversion, DropsAreListedAndGuaranteedOnesAreMarked) {
    Write("dropgroup.lua",
          "return {{dropid=1, groupid=10, droptype=1, probablity=100000000}, {dropid=1, groupid=11, "
          "droptype=2, probablity=100000000},"
          "{dropid=2, groupid=12, droptype=2, probablity=100000000}, {dropid=3, groupid=11, droptype=2, "
          "probablity=5}}");
    Write("dropitem.lua",
          "return {{groupid=10, itemtype=4, tmplid=5, amount=1, probablity=100000000}, {groupid=10, "
          "itemtype=1, tmplid=2, amount=9, "
          "randamount=3, probablity=100000000}, {groupid=11, itemtype=1, tmplid=1, amount=2, probablity=1},"
          "{groupid=12, itemtype=1, tmplid=3, amount=1, probablity=1}, {groupid=12, itemtype=1, tmplid=2, "
          "amount=1, probablity=1}}");
    const DropTemplates drops(folder);
    const auto told = [&](int64_t id) {
        std::string text;
        for (const script::Entry& drop : drops.Drop(id).Entries())
            text += drop.value["type"].Text() + ":" + drop.value["param"].Text() +
                    (drop.value["const"].IsTrue() ? "! " : " ");
        return text;
    };
    EXPECT_EQ(told(1), "1:1! 1:2 4:5! ");
    EXPECT_EQ(told(2), "1:2 1:3 ");
    EXPECT_EQ(told(3), "1:1 ");
    EXPECT_FALSE(drops.Drop(0));

    const Table rows = script::Evaluate("{{id=1, dropId=2}, {id=2, dropId=0}}", "rows").AsTable();
    FindDivideHook("app.models.editor.templateinit.signreward")(rows, folder);
    EXPECT_EQ(rows.Sub(1).Sub("dropList").Length(), 2);
    EXPECT_FALSE(rows.Sub(2).Has("dropList"));
    EXPECT_THROW(FindDivideHook("signreward")(script::Evaluate("{{dropId=77}}", "rows").AsTable(), folder),
                 script::Error);

    // A later step without drop tables of its own uses those that were read before.
    const Table later = script::Evaluate("{{dropId=2}}", "rows").AsTable();
    FindDivideHook("warreward")(later, "");
    EXPECT_EQ(later.Sub(1).Sub("dropList").Length(), 2);
}

// WriteSheet stores every cell as a text. The conversion reads numbers from texts, too.
TEST_F(Conversion, AnErrorNamesItsCellAndWritesNothing) {
    const std::map<std::string, std::string> sheets{
        {"dropgroup", "dropid|groupid|droptype|probablity\n1|10|1|100000000\n2|11|1|100000000"},
        {"dropitem",
         "groupid|itemtype|tmplid|amount|randamount|probablity\n10|1|2|200000||100000000\n\n11|1|1||5|100000000"},
        {"price", "id|coin\n1|500\n2|900"},
        {"sign", "id|dropId\n1|1\n2|2\n3|"}};
    struct Slip {
        const char *sheet, *from, *to, *told;
    };
    const Slip slips[] = {
        {"price", "500", "500", ""},
        {"dropitem", "amount|rand", "amuont|rand",
         "dropitem.xlsx, sheet dropitem, row 1: there is no column amount, but a column amuont"},
        {"dropitem", "randamount", "randamout",
         "row 1: there is no column randamount, but a column randamout"},
        {"dropitem", "itemtype", "kind", "row 1: there is no column itemtype"},
        {"dropitem", "200000", "200 000", "dropitem.xlsx, sheet dropitem, row 2: amount holds \"200 000\""},
        {"dropitem", "|5|", "||", "row 4: amount is empty"},
        {"dropitem", "|1|1|", "|1|#REF!|", "row 4: tmplid holds #REF!"},
        {"dropgroup", "2|11", "2|12", "dropgroup.xlsx, sheet dropgroup, row 3: can't find drop group 12"},
        {"sign", "dropId", "dropID",
         "sign.xlsx, sheet sign, row 1: there is no column dropId, but a column dropID"},
        {"price", "id|coin", "coin|coin", "price.xlsx, sheet price, row 2: two columns are called coin"},
        {"sign", "2|2", "2|two", "row 3: dropId holds \"two\""},
        {"sign", "2|2", "2|1.5", "row 3: dropId holds 1.5"},
        {"sign", "2|2", "2|7", "row 3: sign reward dropId 7 not config"},
        {"sign", "id|", "it|", "row 2: can't find keytmpl column id"},
    };
    const std::string out = folder + "/out";
    for (const auto& [sheet, from, to, told] : slips) {
        for (auto [name, cells] : sheets) {
            if (name == sheet) cells.replace(cells.find(from), std::string_view(from).size(), to);
            WriteSheet(name, cells);
        }
        std::string fault;
        try {
            Convert(R"({"xlsConvertPath": [{"xlsPath": ")" + folder + R"(", "xlsOutPath": ")" + out +
                    R"("}], "xlsOutPath": ")" + out + R"(", "divideRule": {"price": {"outpath": ""},
                "sign": {"initfunc": "signreward", "outpath": "sign/"}}, "extraConvert": [{"inPath": ")" +
                    TheEditor().m_sExportPath + R"(res/config/sign/sign.lua", "outPath": ")" +
                    TheEditor().m_sExportPath + R"(res/config/signs.lua",
                "opt": [{"require": "extratmplkey", "param": ["id"]}]}]})");
        } catch (const script::Error& error) {
            fault = error.what();
        }
        EXPECT_NE(fault.find(told), std::string::npos) << told << "\n" << fault;
        EXPECT_EQ(fault.empty(), *told == '\0') << fault;
        EXPECT_EQ(Exported("price.lua") == "null", !fault.empty()) << told;
        if (fault.empty()) EXPECT_EQ(Exported("signs.lua").find("200000") != std::string::npos, true);
        std::filesystem::remove_all(TheEditor().m_sExportPath + "res");
    }
}

// In a table that no hook reads, the other cells of a column tell whether "20 000" should be a number.
TEST_F(Conversion, ANumberWithSpacesIsAnErrorAmongNumbers) {
    const std::string rules = R"({"xlsConvertPath": [{"xlsPath": ")" + folder +
                              R"(/price.xlsx", "xlsOutPath": ")" + folder +
                              R"(/out"}], "divideRule": {"price": {"outpath": ""}}})";
    const auto line = [](const char* a, const char* b) {
        return base::Format("<row><c><v>%s</v></c><c t='str'><v>%s</v></c></row>", a, b);
    };
    const std::string heading = "<row><c t='str'><v>coin</v></c><c t='str'><v>name</v></c></row>";
    WriteWorkbook("price.xlsx", "price", "", heading + line("500", "100 000") + line("900", "Riches"));
    Convert(rules);
    EXPECT_NE(Exported("price.lua"), "null");
    WriteWorkbook("price.xlsx", "price", "", heading + line("500", "Riches") + line("20 000", "Riches"));
    EXPECT_THROW(Convert(rules), script::Error);
}

TEST_F(Conversion, TablesAreReshaped) {
    Write("levels.lua", "return {{kind=1, level=1, hp=5}, {kind=1, level=2, hp=7}, {kind=2, level=1, hp=9}}");
    struct Case {
        const char *hook, *data, *parameters, *result;
    };
    const std::string levels = "{'rows', '" + folder + "/levels.lua', 'kind', 'level'}";
    const Case cases[] = {
        {"extratmplconcat", "{{id=3, rows=1}, {id=4, rows=0}}", levels.c_str(),
         R"([{"id":3,"rows":[{"hp":5},{"hp":7}]},{"id":4}])"},
        {"extratmplconcat", "{{id=3, rows2=1}}", levels.c_str(),
         R"([{"id":3,"rows2":1}])"},  // another column is left unchanged
        {"extratmplgroup", "{{a=3, b=1, v=5}, {a=3, b=2, v=6}}", "{{'a'}, 'b', 'list'}",
         R"([{"a":3,"list":[{"v":5},{"v":6}]}])"},
        {"extratmplkey", "{{k='x', v=1}, {k='x', v=2}}", "{'k', true}", R"({"x":{"v":2}})"},
    };
    for (const Case& c : cases)
        EXPECT_EQ(Json(FindExtraStep(c.hook)(script::Evaluate(c.data, c.hook),
                                             script::Evaluate(c.parameters, c.hook).AsTable())),
                  c.result)
            << c.hook;
    EXPECT_THROW(FindExtraStep("extratmplgroup")(script::Evaluate("{{a=3, b=1}, {a=3, b=1}}", "rows"),
                                                 script::Evaluate("{{'a'}, 'b'}", "parameters").AsTable()),
                 script::Error);

    Write("rows.lua", "return {{s='A', v=1}, {s='B', v=2}, {s='A', v=3}}");
    Convert(R"({"extraRepKey": {"game": ")" + folder + R"(/cut/"}, "outPathRep": {"/cut/": "/moved/"},
        "extraConvert": [{"inPath": ")" +
            folder + R"(/rows.lua", "opt": [{"require": "extratmplsplit", "param": ["{game}", "s"]}]}]})");
    EXPECT_EQ(RunDataFile(folder + "/moved/A.lua").AsTable().Sub(3).Int("v"), 3);
    EXPECT_EQ(RunDataFile(folder + "/moved/B.lua").AsTable().Sub(2).Int("v"), 2);

    Write("sheets/notes.lua", "-- names no table");
    Write("sheets/broken.lua", "return {");
    const std::string all = R"({"xlsConvertPath": [{"xlsPath": ")" + folder + R"(/books", "xlsOutPath": ")" +
                            folder + R"(/sheets"}]})";
    WriteWorkbook("books/a.xlsx", "a", "", "");
    EXPECT_THROW(Convert(all), script::Error);
    std::filesystem::remove(folder + "/sheets/broken.lua");
    Convert(all);

    // A missing input file leaves the existing table unchanged.
    Convert(R"({"extraConvert": [{"inPath": ")" + folder + R"(/none.lua", "outPath": ")" + folder +
            R"(/levels.lua", "opt": [{"require": "extratmplkey", "param": ["id"]}]}]})");
    EXPECT_EQ(RunDataFile(folder + "/levels.lua").AsTable().Length(), 3);
}

TEST_F(Conversion, ATaskCountsTheCurrentChaptersOfItsChain) {
    Write("tasks/1.lua", "{id=1, prevId=0}");
    Write("tasks/2.lua", "{id=2, prevId=1}");
    for (int chapter : {3, 4}) {
        Write("task/taskchapterrelation.lua",
              base::Format("return {{id=1, chapterId=3}, {id=2, chapterId=%d}}", chapter));
        Convert(R"({"extraRepKey": {"at": ")" + folder + R"("}, "extraConvert": [{"inPath": "{at}/tasks",
            "outPath": "{at}/counts", "opt": [{"require": "taskchapterexport", "param": ["{at}", "{at}"]}]}]})");
    }
    EXPECT_EQ(Json(RunDataFile(folder + "/counts/2.lua")), R"({"3":1,"4":1})");
}

TEST_F(Conversion, LaterSettingsOverrideEarlierOnesFieldByField) {
    Write("a.json",
          R"({"xlsConvertPath": [{"xlsPath": "a", "xlsOutPath": "x"}, {"xlsPath": "b"}], "sheetName": "s"})");
    Write("b.json", R"({"xlsConvertPath": [{"xlsPath": "c"}]})");
    Convertor().LoadConfig({folder + "/a.json", folder + "/b.json"});
    EXPECT_EQ(Json(Convertor().config),
              R"({"sheetName":"s","xlsConvertPath":[{"xlsOutPath":"x","xlsPath":"c"},{"xlsPath":"b"}]})");
    EXPECT_THROW(Convertor().LoadConfig({folder + "/missing.json"}), script::Error);
}

TEST_F(Conversion, NavMeshesLeaveOutObstacles) {
    const std::string map = TheEditor().m_sWorkPath + "worldmap/tiledmap/tmxland.tmx";
    base::Files::WritePath(map,
                           "<map width='10' height='10' tilewidth='10' tileheight='10'><objectgroup "
                           "name='navgrid'><object id='1' x='40' y='40'>"
                           "<polygon points='0,0 20,0 20,20 0,20'/></object><object id='2' x='0' y='0' "
                           "width='5' height='5'/></objectgroup></map>");
    base::TheFiles().ForgetFoundPaths();
    // One navigation mesh is written for each land.
    EXPECT_TRUE(GetManager<NavMeshGenerator>().GenerateNavMesh().starts_with("27 nav meshes"));
    const script::Value mesh = script::ReadJson(
        base::Files::ReadPath(TheEditor().m_sExportPath + "res/worldmap/navmesh/jsonland.json").value_or(""));
    EXPECT_EQ(mesh.AsTable().Sub(1).Length(), 8);
    EXPECT_EQ(mesh.AsTable().Sub(2).Length(), 8);
    EXPECT_EQ(mesh.AsTable().Sub(3).Length(), 8);

    base::Files::WritePath(TheEditor().m_sWorkPath + "worldmap/tiledmap/0.tmx",
                           "<map width='10' height='10' tilewidth='10' tileheight='10'></map>");
    base::TheFiles().ForgetFoundPaths();
    EXPECT_THROW(GetManager<NavMeshGenerator>().GenerateNavMesh(), script::Error)
        << "a map without the layer is refused";
}
