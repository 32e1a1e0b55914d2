// Another server's tables may lack columns, and may have empty lists and rows without content. Views must
// open all the same, and accept taps.
#include <random>
#include <regex>

#include "base/files.h"
#include "base/log.h"
#include "record/army.h"
#include "rules/tables/config.h"
#include "script/script.h"
#include "support/fuzz.h"
#include "views/odddata.h"

using namespace engine;

namespace {

using Random = std::mt19937;

template <class List>
const auto& OneOf(const List& list, Random& random) {
    return *std::next(list.begin(), static_cast<std::ptrdiff_t>(random() % list.size()));
}

// Returns the files of each table. Files whose names differ only by a number are rows of the same table.
std::map<std::string, std::vector<std::string>> TableFiles() {
    std::map<std::string, std::vector<std::string>> tables;
    for (std::string file : base::TheFiles().List("config", true)) {
        if (!file.ends_with(".lua")) continue;
        file.resize(file.size() - 4);
        const size_t folder = file.rfind('/') + 1;
        const bool isRow = file.find_first_not_of("0123456789", folder) == std::string::npos;
        tables[isRow ? file.substr(0, folder) : file].push_back(file.substr(folder));
    }
    // Leaves out tables with rules that client and server share, tables for battles, and tables that the
    // development server needs all the time.
    for (const char* spared : {"constants/", "buff/", "combat", "home/recruit", "actpoint/"})
        std::erase_if(tables, [spared](const auto& table) { return table.first.starts_with(spared); });
    return tables;
}

void ForEachField(const script::Table& table,
                  const std::function<void(script::Table&, const script::Entry&)>& visit, int depth = 0) {
    constexpr int deepest = 6;
    script::Table own = table;
    for (const script::Entry& field : table.Entries()) {
        if (field.key.type() == script::Type::Text) visit(own, field);
        if (depth < deepest) ForEachField(field.value.AsTable(), visit, depth + 1);
    }
}

script::Value Nothing(const script::Value& like) {
    switch (like.type()) {
        case script::Type::Number: return 0;
        case script::Type::Text: return "";
        case script::Type::Table: return script::Table::New();
        default: return {};
    }
}

using TableFile = std::pair<const std::string, std::vector<std::string>>;

std::vector<script::Table> Read(const TableFile& table) {
    const auto& [name, files] = table;
    std::vector<script::Table> rows;
    for (const std::string& file : files)
        rows.push_back(name.ends_with('/') ? Config(name.substr(0, name.size() - 1), std::stoll(file))
                                           : Config(name));
    return rows;
}

std::string Joined(const std::vector<std::string>& lines) {
    std::string text;
    for (const std::string& line : lines) text += line + "\n";
    return text;
}

// Returns a list of the same length with empty entries.
script::Value Hollow(const script::Value& like) {
    script::Table list = Nothing(like).AsTable();
    if (!list) return Nothing(like);
    for (int i = 1; i <= like.AsTable().Length(); ++i) list.Set(i, Nothing(like.AsTable()[i]));
    return list;
}

// Removes or empties a column. Returns a description of the change.
std::string Harm(const TableFile& table, Random& random) {
    const std::vector<script::Table> rows = Read(table);
    std::set<std::string> columns;
    for (const script::Table& row : rows)
        ForEachField(row,
                     [&](script::Table&, const script::Entry& field) { columns.insert(field.key.Text()); });
    for (const char* name : {"id", "tmplid", "keyid", "cityId"})
        columns.erase(name);  // rows are found by these
    if (columns.empty()) return "";
    const std::string column = OneOf(columns, random);
    const auto harm = random() % 3;
    for (const script::Table& row : rows)
        ForEachField(row, [&](script::Table& owner, const script::Entry& field) {
            if (field.key.Text() == column)
                owner.Set(column, harm == 0   ? script::Value()
                                  : harm == 1 ? Nothing(field.value)
                                              : Hollow(field.value));
        });
    return table.first + "." + column +
           (harm == 0   ? " is missing, "
            : harm == 1 ? " says nothing, "
                        : " has empty entries, ");
}

// Returns whether the error is expected. This is true for errors about missing rows and pictures, and for
// errors of the development server, which reads the same tables.
bool IsAllowed(const std::string& error) {
    static const std::regex missing(
        ".*(picture|skeleton|not (exist|outpost|respoint)|can'?t find|has no|unknown|must be a group)"
        "((?!(tmpl |id:)0$).)*");
    return error.find("dev::") != std::string::npos ||
           std::regex_match(error.substr(0, error.find('\n')), missing);
}

struct OddTables : OddData {
    void TearDown() override {
        // Removes the old scene, which would still read the tables.
        TheEngine().RunScene(New<engine::Scene>("test"));
        ForgetConfigs();
        OddData::TearDown();
    }
};

}  // namespace

TEST_F(OddTables, EmptyRowsStopNoView) {
    World().Add<record::herotrain>(
        {.heroId = World().FindOrThrow<record::hero>().id(), .endTime = World().Now() + 60, .trainLv = 1});
    SyncWorld();
    const struct {
        const char *table, *change, *view;
    } cases[] = {
        {"soldiers/", "for star in pairs(t.feats or {}) do t.feats[star] = {} end",
         "soldier.uisoldierfeat soldier:"},
        {"soldiers/", "t.uniteSkills = {{}, {{}}}", "soldier.uisoldier soldier:"},
        {"home/soldierschooltp1", "for level in pairs(t) do t[level] = {} end",
         "city.building.uisoldierschoolinfo {id=111,func=11}"},
        {"heroexp/exp", "for quality in pairs(t) do t[quality] = {0, 0} end", "hero.uiherotrain"},
        {"heroexp/exp", "for quality in pairs(t) do t[quality] = {0, 0} end", "hero.uiherotraincrash 1"},
        {"herotrain/herotrain", "for _, row in pairs(t) do row.time = 0 end", "hero.uiherotrain"},
        {"herotrain/herotrain", "for _, row in pairs(t) do row.time = nil end", "hero.uiherotraincrash 1"},
        {"war/warholyrank/", "if t[1].dropList[1].amount < 16000 then t[2], t[3], t[4] = nil end",
         "war.warholyactivity.uiwarholyactivity"},
        {"shopitem/", "t.cost = nil", "hero.uiherolistpagesoul"},
        {"shopitem/", "t.cost = {}", "barrack.barrackscene"},
        {"abyss/abyss", "for _, tier in pairs(t) do tier.dropList = {} end", "abyss.abyssscene"},
        {"war/citywork/", "t.work = nil", "war.uiwarcityinfo 101"},
    };
    const auto tables = TableFiles();
    for (const auto& [table, change, view] : cases) {
        SCOPED_TRACE(std::string(table) + ": " + change + ", " + view);
        const script::Function harm =
            script::Evaluate("function(t) " + std::string(change) + " end", "change").AsFunction();
        for (const script::Table& rows : Read(*tables.find(table))) harm(rows);
        const std::string text = view;
        const size_t blank = std::min(text.find(' '), text.size());
        Play(text.substr(0, blank), text.substr(blank));
        ForgetConfigs();
        EXPECT_EQ(Joined(TakeErrors()), "");
    }
}

// Scripts can create cells without contents, and lists might not be filled yet.
TEST_F(OddTables, EmptyCellsTakeTaps) {
    for (const auto& [name, arguments] : ViewExamples()) {
        if (arguments != "-") continue;
        printInfo("opening cell %s without contents", name);
        base::RunGuarded("view", [&] { Play(name, ""); });  // views that need an argument report an error
    }
    TakeErrors();
}

TEST_F(OddTables, MissingColumnsStopNoView) {
    const auto tables = TableFiles();
    const auto all = ViewExamples();
    std::vector<std::pair<std::string, std::string>> examples(all.begin(), all.end());
    std::erase_if(examples, [](const auto& example) { return example.second == "-"; });
    constexpr int harms = 40, views = 40;
    ForSeeds([&](unsigned seed) {
        Random random(seed);
        std::string harmed;
        for (int i = 0; i < harms; ++i) harmed += Harm(OneOf(tables, random), random);
        SCOPED_TRACE(harmed);
        for (int i = 0; i < views; ++i) {
            const auto& [name, arguments] = OneOf(examples, random);
            printInfo("opening a view with changed tables, seed %d: %s %s", seed, name, arguments);
            base::RunGuarded("view", [&] { Play(name, arguments); });
            for (const std::string& error : TakeErrors())
                if (!IsAllowed(error)) ADD_FAILURE() << name << " " << arguments << ": " << error;
        }
        ForgetConfigs();
    });
}
