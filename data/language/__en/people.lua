return {
    -- The feed of an alliance
    ["{name}升职了"] = "{name} has been promoted", ["{name}降职了"] = "{name} has been demoted", ["{name}成为了盟主"] = "{name} now leads the alliance",
    ["{name}派部队协助{host}守城"] = "{name} helps to defend the castle of {host}", ["{name}派部队加入{host}的掠夺"] = "{name} joins the raid of {host}",
    ["{name}向{city}宣战，一起出征吧！"] = "{name} has declared war on {city}. March with us!", ["{city}归我们联盟了！入住就能分享产出"] = "{city} is our alliance's now! Move in to share its yield", ["我们联盟失去了{city}"] = "Our alliance has lost {city}",
    ["联盟不存在"] = "There is no such alliance", ["对方已经有联盟了"] = "This lord has an alliance already", ["该职位人数已满"] = "This post is taken",

    -- Public announcements
    ["{name}的城堡遭到掠夺，快到联盟派部队协防！"] = "Raiders march on the castle of {name}: send help from our alliance!",
    ["{name}成为了{country}的国王"] = "{name} now rules {country}",
    ["国王任期已满，王位等待新的主人"] = "The king's term is over: the throne waits for somebody new",
    ["我任命您为{post}，请为国效力。"] = "You hold an office now: {post}. Serve our country well.",
    ["您不再担任{post}，感谢您的付出。"] = "You no longer hold your office: {post}. Thank you for your service.",
    ["陛下，我愿担任官职。您可以在国家的官职中任命我。"] = "My king, I would like to hold an office. You can appoint me among your country's offices.",
    ["陛下，若有官职空缺，请考虑我。我的申请就在国家的官职中。"] = "My king, should an office be free, please think of me. You will find my application among your country's offices.",
    ["陛下，我想为国家多尽一份力。请在国家的官职中为我选一个职位。"] = "My king, I would like to do more for our country. Please choose an office for me among those of your country.",
    ["{country}占领了{city}"] = "{country} has taken {city}", ["{name}的{soldier}升到了五星"] = "{name} has raised these soldiers to five stars: {soldier}", ["{hero}追随了{name}"] = "{hero} has joined {name}",

    -- Reports
    ["{city}之战"] = "Battle for {city}", ["您的部队参加了这场战斗。"] = "Your troops took part.",
    ["{name}进攻了{castle}的城堡"] = "{name} attacked the castle of {castle}.",
    ["城主之争"] = "A fight for the castellan's seat", ["路障之战"] = "A fight at a barrier",

    -- Letters
    ["{name}的来信"] = "A letter from {name}", ["欢迎加入联盟{name}！"] = "Welcome to the alliance {name}!", ["邀请您加入联盟{name}"] = "You are invited to join the alliance {name}",
    ["邀请您加入联盟{name}，它为国家{country}而战。请先在国战中选择这个国家"] = "You are invited to join the alliance {name}, which fights for {country}. Choose that country first, when you go to war.",
    ["请先选择这个联盟的国家"] = "Choose this alliance's country first", ["邀请您加入联盟{name}，建造大使馆后就能看到联盟"] = "You are invited to join the alliance {name}. Once you have built an embassy, you can see it.",
    ["联盟贡献奖励"] = "Devotion rewards",
    ["活动已结束，您的积分是{score}，排名第{rank}。"] = "The event is over. Your points: {score}. Your rank: {rank}.",
    ["您已达成但尚未领取的目标奖励。"] = "Rewards you had earned but not claimed.",
    ["月卡奖励"] = "Monthly card", ["您昨日未领取的月卡钻石。"] = "Yesterday's monthly card diamonds, which you hadn't claimed.",
    ["您兑换的礼品卡卡号：{number}"] = "The number of your gift card: {number}", ["合作伙伴为您准备的礼物。"] = "A gift from our partner.",
    ["好友奖励"] = "Thanks from friends", ["感谢您把游戏介绍给朋友。"] = "For telling your friends about the game.",
    ["请先领取附件"] = "Take the gifts first", ["消息太长"] = "This text is too long", ["您还没有加入国家"] = "You belong to no country yet",
    ["您被请出了联盟{name}。"] = "You were expelled from the alliance {name}.",
    ["联盟{name}没有接受您的申请。"] = "The alliance {name} has not accepted your application.",
}
