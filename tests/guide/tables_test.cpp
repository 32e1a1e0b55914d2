// Checks that every id in the tables of tasks, stories and guides exists. Except on a test server, a missing
// one ends the player's connection.
#include "guide/guidegame.h"
#include "native/tags/goods.h"
#include "rules/economy/currencytypes.h"
#include "rules/economy/droptypes.h"
#include "rules/tables/logicglobaldef.h"
#include "support/rowof.h"

namespace {

const char* const folders[] = {"condition", "guides", "guidesources", "lstempguidetrigger",
                               "openfuncs", "opt",    "plots",        "tasks"};

std::string Read(const std::string& name) { return base::TheFiles().Read("config/" + name).value_or(""); }
bool Has(const std::string& folder, int64_t id) {
    return base::TheFiles().Exists("config/" + folder + "/" + std::to_string(id) + ".lua");
}

std::vector<int64_t> Ids(const std::string& folder) {
    std::vector<int64_t> ids;
    for (const std::string& file : base::TheFiles().List("config/" + folder))
        ids.push_back(std::atoll(file.c_str()));
    return ids;
}

// Returns the numbers that follow `name`, such as 8002 in `ForceOpenPlot(8002)`
// and 6044 in `funcName = "ForceOpenPlot", param = { 6044 }`.
std::vector<int64_t> NumbersAfter(const std::string& text, const std::string& name) {
    std::vector<int64_t> numbers;
    for (size_t at = text.find(name); at != std::string::npos; at = text.find(name, at + 1))
        if (size_t next = text.find_first_not_of("\" ,=()param{", at + name.size());
            std::isdigit(static_cast<unsigned char>(text[next])))
            numbers.push_back(std::atoll(text.c_str() + next));
    return numbers;
}

std::vector<std::string> NamesAfter(const std::string& text, const std::vector<std::string>& openings) {
    std::vector<std::string> names;
    for (const std::string& opening : openings)
        for (size_t at = text.find(opening); at != std::string::npos; at = text.find(opening, at + 1)) {
            size_t begin = at + opening.size();
            names.push_back(text.substr(begin, text.find('"', begin) - begin));
        }
    return names;
}

script::Table Load(const std::string& name) { return script::Evaluate(Read(name + ".lua"), name).AsTable(); }

// Amounts by type and id, as in a price.
using Goods = std::map<std::pair<int64_t, int64_t>, double>;
Goods Sum(const script::Table& rows) {
    Goods sum;
    for (int i = 1; !rows[i].IsNil(); ++i)
        sum[{rows.Sub(i).Int("type"), rows.Sub(i).Int("param")}] += rows.Sub(i).Number("value");
    return sum;
}

// Returns the part of a task's price that players hardly earn or spend elsewhere: the shops' own currencies,
// soldierium for a rank, star stones.
Goods RarePrice(const script::Table& task) {
    const script::Table goal = task.Sub("param");
    const int64_t type = goal.Sub("filter").Int("tmplId"), wanted = task.Int("value");
    Goods price;
    if (goal.Text("name") == "soldier" && type) {
        price = Sum(Load("soldier/upgradelevel").Sub(0).Sub(wanted - 1));
    } else if (goal.Text("name") == "soldier") {
        for (int star = 0; star < goal.Sub("filter").Sub("star").Int("value"); ++star)
            for (const auto& [what, amount] : Sum(Load("soldiers/1102").Sub("upgradeStar").Sub(star)))
                price[what] += amount;
    } else if (goal.Int("msgType") == MSG_TAG::Shop_Buy) {
        const bool isCountrys = Load("guides/" + task.Text("guide")).Has("war.country.uicountry");
        const int64_t shop = isCountrys ? 2 : 1,
                      currency = isCountrys ? CURRENCY_TYPE::Honor : CURRENCY_TYPE::Achieve;
        double& least = price[{DROP_TYPE::Currency, currency}] = 1e9;
        for (int64_t goods : Ids("shopitem"))
            if (goods / 100 == shop)
                least = std::min(
                    least, Load("shopitem/" + std::to_string(goods)).Sub("cost").Sub(1).Number("cyValue"));
    }
    std::erase_if(price, [](const auto& cost) {
        const auto& [type, param] = cost.first;
        return type == DROP_TYPE::Currency && param < CURRENCY_TYPE::Soldierium;
    });
    return price;
}

void ForgetOtherTests() {
    base::Files::RemovePath(base::TheFiles().WritablePath() + "tables");
    base::TheFiles().ForgetFoundPaths();
}

}  // namespace

// A task must pay the rare part of the next task's price, since players may have spent earlier rewards on
// something else.
TEST(GuideTables, PreviousTaskPaysForTheNext) {
    ForgetOtherTests();
    int priced = 0;
    for (int64_t id : Ids("tasks")) {
        const std::string place = "tasks/" + std::to_string(id);
        const script::Table task = Load(place);
        if (!task.Int("guide")) continue;
        for (const auto& [what, price] : RarePrice(task)) {
            ++priced;
            EXPECT_GE(Sum(Load("tasks/" + task.Text("prevId")).Sub("reward"))[what], price)
                << id << SourceLineOf(place) << " costs more than the task before it pays: " << price
                << " of " << what.first << " " << what.second;
        }
    }
    EXPECT_EQ(priced, 7);
}

// Even players who ignore the king's tasks must find a city to attack until the second city has fallen.
TEST(GuideTables, KeepACityOfTheTutorialOpen) {
    ForgetOtherTests();
    constexpr int64_t capitalIsSafe = 50102, takesSecond = 50120, first = 3002, second = 3003;
    std::set<int64_t> open[2];
    for (const int64_t city : {first, second})
        for (double task : LogicGlobalDef.List("War_Guide_citys").Sub(city).Sub("guideTasks").Numbers())
            open[city - first].insert(static_cast<int64_t>(task));
    int errands = 0;
    for (int64_t task = takesSecond; task && task != capitalIsSafe; ++errands) {
        EXPECT_TRUE(open[1].contains(task))
            << task << " is missing in War_Guide_citys (res/config/constants/war.lua)";
        task = Load("tasks/" + std::to_string(task)).Int("prevId");
    }
    EXPECT_GT(errands, 15);
    EXPECT_TRUE(std::ranges::includes(open[1], open[0]));
    EXPECT_TRUE(open[0].contains(capitalIsSafe));
}

TEST(GuideTables, NameOnlyWhatExists) {
    ForgetOtherTests();
    int named = 0;
    auto expect = [&](const std::string& where, const char* folder, int64_t id) {
        ++named;
        EXPECT_TRUE(Has(folder, id)) << where << SourceLineOf(where)
                                     << " names something that doesn't exist: " << folder << " " << id;
    };
    for (const char* folder : folders)
        for (int64_t id : Ids(folder)) {
            std::string file = std::string(folder) + "/" + std::to_string(id) + ".lua", text = Read(file);
            script::Table table = script::Evaluate(text, file).AsTable();
            ASSERT_TRUE(table) << file;
            for (int64_t plot : NumbersAfter(text, "ForceOpenPlot")) expect(file, "plots", plot);
            for (int64_t guide : NumbersAfter(text, "AddClientGuide(")) expect(file, "guides", guide);
            for (const std::string& manager :
                 NamesAfter(text, {"getManager(\"", "mgrName=\"", "mgrName = \""}))
                EXPECT_TRUE(HasManager(manager)) << file << " calls an unknown manager: " << manager;
            if (std::string(folder) != "tasks") continue;
            EXPECT_EQ(table.Int("id"), id);
            if (table.Int("guide")) expect(file, "guides", table.Int("guide"));
            if (table.Int("prevId")) expect(file, "tasks", table.Int("prevId"));
            expect(file, "taskchapters", id);
        }
    for (const script::Entry& row :
         script::Evaluate(Read("chapter/chapter.lua"), "chapters").AsTable().Entries())
        if (int64_t plot = row.value.AsTable().Int("plot")) expect("a chapter", "plots", plot);
    for (const script::Entry& day : script::Evaluate(Read("aimtask/aimtask.lua"), "days").AsTable().Entries())
        for (double task : day.value.AsTable().Sub("tasks").Numbers())
            expect("a day", "tasks", static_cast<int64_t>(task));
    for (int64_t plot : {40002, 40012, 6036}) expect("the war", "plots", plot);
    for (int64_t outpost : {1051001, 3051013, 26051053}) expect("an outpost", "condition", outpost);
    EXPECT_GT(named, 60);
}
