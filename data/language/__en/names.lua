-- Parts of random player names. They are short, because a name has two of them.
return {
    ["苍狼"] = "Wolf", ["烈焰"] = "Blaze", ["霜寒"] = "Frost", ["雷霆"] = "Storm", ["暗影"] = "Shade", ["银月"] = "Moon", ["赤霄"] = "Ember",
    ["青锋"] = "Blade", ["玄甲"] = "Steel", ["金鹰"] = "Eagle", ["北境"] = "North", ["南风"] = "South", ["荒原"] = "Wild", ["星辰"] = "Star",
    ["长夜"] = "Night", ["晨曦"] = "Dawn", ["铁血"] = "Iron", ["风暴"] = "Gale", ["灰狼"] = "Grey", ["黑石"] = "Stone",
    ["骑士"] = "Knight", ["游侠"] = "Ranger", ["战将"] = "Chief", ["猎手"] = "Hunter", ["守望"] = "Watch", ["行者"] = "Walker",
    ["之剑"] = "Sword", ["之盾"] = "Shield", ["之翼"] = "Wing", ["王者"] = "King", ["先锋"] = "Lance", ["学士"] = "Sage", ["旅人"] = "Nomad",
    ["统帅"] = "Leader", ["勇者"] = "Hero",
}
