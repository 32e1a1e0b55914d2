return {
    -- Replies of the server to refused requests
    ["资源不足"] = "Not enough resources", ["条件不足"] = "The conditions aren't met", ["数量不足"] = "Not enough of them", ["次数不对"] = "Wrong number of times",
    ["今日次数已用完"] = "None left for today", ["开启条件不足"] = "Not open yet", ["已经领取"] = "Already claimed", ["已经申请"] = "Applied already",
    ["任务未完成"] = "The task isn't done yet", ["奖励不存在"] = "There is no such reward", ["没有可以领取的奖励"] = "No reward is waiting", ["兑换码错误"] = "Wrong code",
    ["已经不存在了"] = "It is no longer there", ["服务器出错了，请稍后重试"] = "Something went wrong on the server. Please try again later.",
    ["今日已签到"] = "You have claimed today's login reward", ["尚未充值"] = "You haven't topped up yet", ["需要月卡"] = "This needs a monthly card",

    -- The city
    ["前置建筑等级不足"] = "Upgrade another building first", ["领主等级不足"] = "Your lord level is too low", ["建筑队列已满"] = "All builders are busy", ["正在建造中"] = "It is being built",
    ["该建筑没有在升级"] = "Nothing is being built there", ["已发送过协助请求"] = "You have asked for help already", ["没有这个建筑"] = "There is no such building",
    ["等级已经改变"] = "Its level has changed", ["已达到最大数量"] = "There can't be more of them", ["商店不存在"] = "There is no such shop", ["请选择一件物品"] = "Choose an item",
    ["商店冷却中"] = "The shop's cooldown isn't over yet", ["尚未购买商品，无需刷新"] = "Nothing to refresh: you have bought nothing yet", ["招募失败"] = "Nobody could be recruited", ["半价次数不足"] = "No half prices left",

    -- Heroes, soldiers and equipment
    ["魂石不足"] = "Not enough souls", ["不能使用该物品"] = "This item can't be used here", ["该技能已研发完成"] = "This skill is researched already", ["不能解锁该兵种"] = "These soldiers can't be unlocked",
    ["超出训练上限"] = "More than can be trained at once", ["部队栏位未开启"] = "This slot isn't open yet", ["部队中已有该兵种"] = "The team has such soldiers already",
    ["稀有兵种已达上限"] = "The team has no room for more rare soldiers", ["没有后备兵力"] = "No soldiers in reserve", ["需要提升校场等级"] = "Upgrade the drill ground first", ["请选择部队"] = "Choose a team",
    ["该装备不能洗练"] = "This piece can't be reforged", ["该装备不能重铸"] = "This piece can't be reforged", ["装备正在使用中"] = "This piece is in use", ["请先选择重铸结果"] = "Decide on its reforging first", ["没有这个符文槽"] = "There is no such rune slot",
    ["没有这个配方"] = "There is no such recipe", ["没有这种铭刻"] = "There is no such engraving", ["材料不符"] = "These materials don't fit", ["铁匠铺等级不足"] = "Upgrade the smithy first",
    ["打造位未开启"] = "This anvil isn't open yet", ["打造位已占用"] = "This anvil is in use", ["打造位已全部开启"] = "All anvils are open", ["装备不在打造中"] = "Nothing is being forged there", ["打造尚未完成"] = "It isn't finished yet",

    -- Maps and modes
    ["没有这个怪物"] = "There is no such monster", ["没有这个关卡"] = "There is no such stage", ["请先通过上一关"] = "Beat the stage before it first", ["没有这种资源"] = "There is no such resource", ["宝箱已经打开"] = "The chest is open already",
    ["没有占领这个建筑"] = "You don't hold this building", ["没有占领这个资源点"] = "You don't hold this field", ["已经通关"] = "You have cleared this already", ["挑战已经开始"] = "The run has begun already", ["挑战已经结束"] = "The run is over",
    ["侦查还在冷却中"] = "Your spies need a rest", ["没有这个排行榜"] = "There is no such ranking", ["不能发送空消息"] = "Write something first",

    -- The war of countries
    ["已达到最高爵位"] = "There is no higher title", ["国家等级不足"] = "Your country's level is too low", ["国家贡献不足"] = "Not enough devotion", ["爵位不足"] = "Your title is too low",
    ["今日奖励已领取"] = "Today's reward is claimed", ["战车不存在"] = "There is no such chariot", ["封赏不存在"] = "There is no such award", ["只有国王才可进行此操作"] = "Only the king may do this", ["鼓舞次数不足"] = "No inspirations left",
    ["已经拥有该城封地"] = "You have a fief in this city already", ["已经加入战队"] = "You are in a war team already", ["战队人数已满"] = "This war team is full", ["今天已经许愿"] = "You have made a wish today",
    ["幻影不存在"] = "This shadow is gone", ["战斗录像不存在"] = "This battle wasn't recorded",
    ["战斗已经结束"] = "The fight is over", ["战场已不存在"] = "This battlefield is gone", ["请先战胜这个怪物"] = "Beat this monster first", ["已经占领了这个建筑"] = "This building is yours already",
    ["已经学过了"] = "You have learned this already",
    ["该部队没有阵亡"] = "This team hasn't fallen", ["该英雄不能装备此神器"] = "This hero can't wear this artifact", ["不能镶嵌相同的符文"] = "The same rune can't be set twice", ["该装备不能分解"] = "This piece can't be melted down",
    ["城墙上没有空位了"] = "The wall has no place left", ["已经加入国家"] = "You fight for a country already",
    ["赛季开始一段时间后才可投降"] = "Too early in the season to surrender",
    ["不能对本国的城市宣战"] = "This city is held by your own country",
    ["国战休整期间不能掠夺"] = "You can't raid while the war rests", ["不能掠夺盟友和同国的领主"] = "Allies and lords of your own country are no targets",
}
