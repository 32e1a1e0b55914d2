// Checks that every id and picture in the tables of the economy and the armies exists. Except on a test
// server, a missing row ends the player's connection.
#include <gtest/gtest.h>

#include <functional>
#include <map>
#include <set>

#include "base/files.h"
#include "script/json.h"
#include "script/script.h"
#include "support/rowof.h"

namespace {

const char* const folders[] = {"actpoint",
                               "barrack",
                               "barrack/barracklv",
                               "cdshop",
                               "combatteam",
                               "equip",
                               "equipchart",
                               "equipexattr",
                               "equipforge",
                               "equipforgedrop",
                               "equipforgeitem",
                               "equiprandcost",
                               "equips",
                               "equipsymbol",
                               "equipsymp",
                               "hero",
                               "heroexp",
                               "herorandskill",
                               "heros",
                               "herotrain",
                               "home",
                               "item",
                               "itemsource",
                               "payment",
                               "shop",
                               "shopitem",
                               "shoptype",
                               "soldier",
                               "soldierattrs",
                               "soldiers",
                               "tavern",
                               "vendor",
                               "worldmap/attrschool",
                               "worldmap",
                               "worldmap/bootcamp",
                               "worldmap/brush",
                               "worldmap/building",
                               "worldmap/explore",
                               "worldmap/explorereward",
                               "worldmap/maptreasureconst",
                               "worldmap/monster",
                               "worldmap/outpost",
                               "worldmap/respoint",
                               "activity",
                               "activity/recharge",
                               "activity/sign",
                               "activity/firstpay",
                               "activity/dailysell",
                               "activity/giftcode",
                               "activity/bigwheel/bigwheelupreward",
                               "activity/bigwheel/bigwheeldownreward",
                               "activity/greatvalue",
                               "specialactivity"};

script::Table Load(const std::string& name) {
    auto text = base::TheFiles().Read("config/" + name);
    if (!text) throw std::runtime_error("can't read table " + name);
    return script::Evaluate(*text, name).AsTable();
}

class References : public testing::Test {
  protected:
    bool Has(const std::string& folder, int64_t id) {
        return base::TheFiles().Exists("config/" + folder + "/" + std::to_string(id) + ".lua");
    }
    bool Has(const std::string& folder, const script::Value& id) { return Has(folder, id.Int()); }

    void Expect(bool found, const char* what, const script::Value& id) {
        EXPECT_TRUE(found) << place_ << SourceLineOf(place_) << ": no " << what << " " << id.Text();
        ++checked_;
    }

    // Checks a reward or a price. `param` is an id of the given kind.
    void CheckDrop(int64_t kind, const script::Value& param) {
        switch (kind & 0xffff) {
            case 1: return Expect(param.Int() >= 1 && param.Int() <= 14, "currency", param);
            case 2:
            case 23: return Expect(Has("heros", param), "hero", param);
            case 3:
            case 5:
            case 11: return Expect(Has("soldiers", param), "soldier type", param);
            case 4: return Expect(Has("item", param) || Has("equips", param), "item", param);
        }
    }

    void Walk(const script::Table& table) {
        static const std::map<std::string, std::pair<const char*, const char*>> named{
            {"attrId", {"soldierattrs", "attributes"}}, {"skillGrp", {"herorandskill", "talent group"}},
            {"combatTeam", {"combatteam", "team"}},     {"equipTmplId", {"equips", "equipment"}},
            {"soldier", {"soldiers", "soldier type"}},  {"itemid", {"item", "item"}},
            {"chartKey", {"equips", "equipment"}}};
        if (!table["param"].IsNil() && !table["type"].IsNil() &&
            (!table["value"].IsNil() || !table["amount"].IsNil()) && !inAttributes_)
            CheckDrop(table.Int("type"), table["param"]);
        for (std::string number : {"", "1", "2", "3", "4", "5", "6", "7", "8", "9", "10"}) {
            for (std::string flat : {"cost", "drop"}) {
                for (std::string type : {"type", "Type"}) {
                    std::string param = type == "type" ? "param" : "Param";
                    if (!table[flat + param + number].IsNil())
                        CheckDrop(table.Int(flat + type + number), table[flat + param + number]);
                }
            }
        }
        for (const script::Entry& entry : table.Entries()) {
            std::string key = entry.key.Text();
            if (auto found = named.find(key);
                found != named.end() && entry.value.type() == script::Type::Number && entry.value.Int())
                Expect(Has(found->second.first, entry.value), found->second.second, entry.value);
            if (key == "sourceid") Expect(bool(sources_.Sub(entry.value.Int())), "source", entry.value);
            if (key == "symp" && entry.value.Int()) Expect(Has("equipsymp", entry.value), "set", entry.value);
            if (entry.value.type() != script::Type::Table) continue;
            bool attributes = key == "baseAttr" || key == "attr";
            if (attributes) inAttributes_ = true;
            Walk(entry.value.AsTable());
            if (attributes) inAttributes_ = false;
        }
    }

    void ForEachTable(const std::function<void(const std::string&, const script::Table&)>& visit) {
        for (std::string folder : folders) {
            for (const std::string& file : base::TheFiles().List("config/" + folder)) {
                if (!file.ends_with(".lua")) continue;
                place_ = folder + "/" + file;
                visit(folder, Load(place_));
            }
        }
    }

    std::string place_;
    int checked_ = 0;
    bool inAttributes_ = false;
    script::Table sources_ = Load("itemsource/source.lua");
};

TEST_F(References, EveryIdInATableHasItsRow) {
    ForEachTable([&](const std::string&, const script::Table& table) { Walk(table); });
    EXPECT_GT(checked_, 3000);
}

TEST_F(References, RewardsOfTasksExist) {
    for (const std::string& file : base::TheFiles().List("config/tasks")) {
        place_ = "tasks/" + file;
        Walk(Load(place_).Sub("reward"));
    }
    Walk(Load(place_ = "chapter/chapter.lua"));
    EXPECT_GT(checked_, 300);
}

TEST_F(References, EveryPictureExists) {
    const std::map<std::string, const char*> pictures{
        {"heros", "head"}, {"item", "item"}, {"equips", "item"}, {"soldiers", "head"}};
    ForEachTable([&](const std::string& folder, const script::Table& table) {
        auto found = pictures.find(folder);
        if (found == pictures.end()) return;
        std::string icon = table[folder == "soldiers" ? "resid" : "icon"].Text();
        EXPECT_TRUE(base::TheFiles().Exists("icon/" + std::string(found->second) + "/" + icon + ".png"))
            << place_ << " names a missing picture: " << icon;
    });
}

TEST_F(References, EveryTextIsTranslated) {
    script::Table english =
        script::ReadJson(*base::TheFiles().Read("config/language/zh_cn__en.json")).AsTable();
    std::function<void(const script::Table&)> walk = [&](const script::Table& table) {
        for (const script::Entry& entry : table.Entries()) {
            const std::string& text = entry.value.RawText();
            bool chinese = std::any_of(text.begin(), text.end(),
                                       [](char c) { return static_cast<unsigned char>(c) >= 0xC0; });
            EXPECT_TRUE(!chinese || !english[text].IsNil())
                << place_ << " has a text without translation: " << text;
            if (entry.value.type() == script::Type::Table) walk(entry.value.AsTable());
        }
    };
    ForEachTable([&](const std::string&, const script::Table& table) { walk(table); });
}

// Checks the skills of heroes, soldier types, equipment sets and books. The tables of skills are generated by
// rules of their own.
TEST_F(References, EverySkillExists) {
    std::set<int64_t> skills;
    std::function<void(const script::Table&)> collect = [&](const script::Table& table) {
        for (const char* field : {"skId", "skill", "skillId", "exSkill"})
            if (table[field].type() == script::Type::Number && table.Int(field))
                skills.insert(table.Int(field));
        if (table.Int("type") == 10 && !table["value"].IsNil()) skills.insert(table.Int("param"));
        for (const script::Entry& entry : table.Entries())
            if (entry.value.type() == script::Type::Table) collect(entry.value.AsTable());
    };
    ForEachTable([&](const std::string& folder, const script::Table& table) {
        collect(table);
        if (folder == "item" && table.Int("type") == 2) skills.insert(table.Int("param"));
    });
    EXPECT_GT(skills.size(), 100u);
    for (int64_t id : skills) EXPECT_TRUE(Has("skills", id)) << "there is no skill " << id;
}

}  // namespace
