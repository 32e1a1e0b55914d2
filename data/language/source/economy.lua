-- Names that the code looks up by a key: currencies with their uses and sources, and kinds of things by number. The sources must be the ones to which
-- the tutorial's hand leads (`ways.sources` in data/guide/ways.lua).
return {
    gold = "钻石", coin = "金币", wood = "粮食", stone = "石料", iron = "铁锭", crystal = "水晶", skillExp = "技能经验",
    actionpt = "行动力", token = "令牌", soldierium = "军魂", honor = "荣誉", achieve = "功勋", silver = "银币",
    challengeNum = "挑战次数",
    gold_desc = "可以购买各种道具与服务。", coin_desc = "建造与训练的基本货币。", wood_desc = "训练士兵必需的粮食。",
    stone_desc = "建造高级建筑的材料。", iron_desc = "打造装备的材料。", crystal_desc = "在酒馆招募英雄，为英雄升星。",
    skillExp_desc = "提升英雄技能。", actionpt_desc = "探索世界地图时消耗。", token_desc = "采集资源时消耗。",
    soldierium_desc = "提升兵种军阶与英雄专属技能，交换徽记。", honor_desc = "在国家商店使用。", achieve_desc = "兑换英雄魂石。",
    silver_desc = "国战中建设城市。", challengeNum_desc = "挑战竞技场的次数。",
    gold_source = "充值或参加活动", coin_source = "集市", wood_source = "农田", stone_source = "采石场", iron_source = "铁矿",
    crystal_source = "水晶洞", skillExp_source = "活跃宝箱与活动", actionpt_source = "随时间恢复", token_source = "随时间恢复",
    soldierium_source = "巢穴与洞窟中的野兽，分解徽记，遣散英雄", honor_source = "国战任务，担任大城城主", achieve_source = "国战任务，担任大城城主", silver_source = "封地收益，击败城市守军",
    challengeNum_source = "随时间恢复",
    coin_gotodesc = "在集市收取，或击败野外的守军。升级集市可以提高产量。", wood_gotodesc = "在农田收取，或击败野外的守军。升级农田可以提高产量。",
    stone_gotodesc = "在采石场收取，或击败野外的守军。升级采石场可以提高产量。", iron_gotodesc = "在铁矿收取，或击败野外的守军。升级铁矿可以提高产量。",
    crystal_gotodesc = "升级水晶洞，或每天购买水晶。",
    equipAttrType = [[function(type) return ({"攻击", "防御", "魔法", "带兵"})[type] end]],
    equipType_1 = "武器", equipType_2 = "头盔", equipType_3 = "铠甲", equipType_4 = "战靴", equipType_5 = "神器",
}
