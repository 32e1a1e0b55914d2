-- Words for numbers of soldiers, and what tooltips explain.
return {
    soldierRace = [[function(race) return ({"人类", "亡灵", "精灵", "兽人", "传说"})[race] or "召唤" end]],
    soldierType = [[function(type) return ({"步兵", "远程", "飞行"})[type] end]],
    soldierRange = [[function(range) return range > 1 and "远程（" .. range .. "格）" or "近战" end]],
    soldierSpeed = [[function(speed) return speed >= 8 and "极快" or speed >= 6 and "快" or speed >= 5 and "普通" or "慢" end]],
    romannum2 = "Ⅱ", romannum3 = "Ⅲ", romannum4 = "Ⅳ", romannum5 = "Ⅴ", romannum6 = "Ⅵ",
    ["攻击描述"] = "提高部队造成的伤害。", ["防御描述"] = "降低部队受到的伤害。", ["魔法描述"] = "提高英雄技能的威力。",
    ["带兵描述"] = "部队可以带更多的士兵。",
    ["攻击成长描述"] = "随等级和星级成长。", ["防御成长描述"] = "随等级和星级成长。", ["魔法成长描述"] = "随等级和星级成长。",
    ["带兵成长描述"] = "随等级和星级成长。",
    ["兵种种族描述"] = "同族的士兵更容易得到英雄的加成。", ["兵种类型描述"] = "步兵克制远程，远程克制飞行，飞行克制步兵。",
    ["兵种射程描述"] = "能攻击到多远的敌人。", ["兵种速度描述"] = "速度越快，越早接敌。",
    countryDevote = "国家贡献", countryDevote_desc = "在国家商店使用。", countryDevote_source = "参加国战和国家建设",
    exp_Name = "经验", exp_desc = "提升等级。", exp_source = "战斗、任务与活动",
    heroexp = "英雄经验", heroexp_desc = "提升英雄等级。",
    guwu_name = "鼓舞", guwu_desc = "提高国战中的士气。", guwu_source = "国战活动",
}
