-- Settings of this build. An optional file "platformcfg.lua" beside it can change all values. It runs after this file, so change hosts,
-- scheme and port of account servers here: the channels' addresses are made from them.
DEBUG = 2                     -- more log messages above 1
LANGUAGE = "zh_cn"            -- the language of the texts in code and data

-- The game server of the developer login. If the address of the last server begins with TEST_SERVER_PREFIX, the game starts with the
-- developer login, and shows the frame rate and how long steps took. For players, "localhost" is their own device.
SERVER_IP = "localhost"
SERVER_PORT = 1541
TEST_SERVER_PREFIX = "127.0.0."
TEST_SERVER_IP = "127.0.0.1"
DEV_DEFAULT_ACCOUNT = "1001"
DEV_LOGIN_PASSWORD = "devpassworda"  -- only the development server knows it

-- If there are several servers, players without a channel choose one at the login. A row is {lsServerId = 2, lsServerSerialId = 2,
-- lsServerName = "霜原", lsServerPayload = 0 (-1: closed), lsServerOpenTime = 0, ip = "127.0.0.1", port = 1541}.
SERVERS = {}

-- Replaces paths of resources, for channels with their own art.
PLATFORM_RESPATHMAP = {}
function PLATFORM_RESPATH(path) return PLATFORM_RESPATHMAP[path] or path end

-- The hot update. Without an address the game starts without looking for updates. The key is Ed25519, 64 hexadecimal digits.
UPDATE_ADDRESS = ""
UPDATE_PUBLIC_KEY = ""

-- ---- Channels: the shops for which a build can be made. Their SDK kit reports the channel's key, which is the key of all tables below.

-- The login of a development build: a channel's key for that channel with a test kit, or "" for the developer login.
TEST_KIT = ""

-- Hosts of the account web servers. Channels that share a server have the same host. All of these names are this device.
AREA_ACCOUNT_HOST = "accounts.localhost"  -- for channels with two areas; the player chooses one
AREA_1_ACCOUNT_HOST = AREA_ACCOUNT_HOST   -- host of the second area
CUSTOMER_SERVICE_MAIL = "support@localhost"
local second, bright, brightGlobal = "accounts2.localhost", "bright.localhost", "brightglobal.localhost"
ACCOUNT_SCHEME = "http"                   -- for players "https", since logins and orders contain secrets
ACCOUNT_PORT = ACCOUNT_PORT or 9080       -- ./play sets another port before this file runs
NOTICE_HOST = second                      -- channels of this host show notices in the activity centre
CLOSED_ACCOUNT_HOST = second              -- this host no longer sells anything
CLOSED_SINCE = "2018/9/22 10:0:0"
WARNAME_OFFSET_HOST = SERVER_IP
ORDER_KEY = 20180922                      -- shared with the account web server
REPORT_ADDRESS = "http://reports.localhost:" .. ACCOUNT_PORT .. "/game/log/test"
REPORT_KEY = "report_key_test_01"
REPORT_APP_ID = "1"

local function address(host, path) return ACCOUNT_SCHEME .. "://" .. host .. ":" .. ACCOUNT_PORT .. "/" .. path end

-- key = {account host, path of the login page}
local channels = {
    pelmoIOS = {AREA_ACCOUNT_HOST, "iospelmoLogin.do"}, pelmoU8 = {AREA_ACCOUNT_HOST, "u8Login.do"},
    fendrik = {AREA_ACCOUNT_HOST, "fendrikLogin.do"}, lusmer = {AREA_ACCOUNT_HOST, "lmLogin.do"},
    paltorn = {AREA_ACCOUNT_HOST, "ptLogin.do"}, sennfy = {AREA_ACCOUNT_HOST, "snfLogin.do"},
    tarquel = {AREA_ACCOUNT_HOST, "tqLogin.do"}, ostrel = {AREA_ACCOUNT_HOST, "ostrelLogin.do"},
    yarrowin = {AREA_ACCOUNT_HOST, "ywLogin.do"}, quessaIOS = {AREA_ACCOUNT_HOST, "qsLogin.do"},
    kembrid = {AREA_ACCOUNT_HOST, "kbLogin.do"}, dolvinIOS = {AREA_ACCOUNT_HOST, "dvLogin.do"},
    pelmoU8Ro = {second, "u8Login.do"}, pelmoTak = {second, "u8TakLogin.do"},
    vantor = {second, "vtLogin.do"}, vantorIOS = {second, "vtQuickLogin.do"},
    mirova = {second, "mrvAndroidLogin.do"}, mirovaIOS = {second, "mrvIosLogin.do"}, wimble = {second, "wimbleLogin.do"},
    brightfall = {bright, "brightLogin.do"}, brightfallIOS = {bright, "brightLogin.do"},
    brightfallGlobal = {brightGlobal, "brightLogin.do"}, brightfallGlobalIOS = {brightGlobal, "brightLogin.do"},
}

-- Parameters of requests: name = the name of a value that the game or the kit provides, or a function that returns the value. The function can
-- call `get` to read other values.
local function text(name)  -- converts numbers to text
    return function(get)
        local value = get(name)
        if type(value) == "number" then return ("%.14g"):format(value) end
        return value
    end
end
local function id(name) return function(get) return ("%.0f"):format(get(name)) end end
local function always(value) return function() return value end end
local function orElse(name, otherwise) return function(get) return get(name) or otherwise end end
local function joined(mark, ...)
    local names = {...}
    return function(get)
        local values = {}
        for i, name in ipairs(names) do values[i] = tostring(get(name)) end
        return table.concat(values, mark)
    end
end
local function money(get) return ("%.2f"):format(get("priceCent") / 100) end
local function escaped(name)
    return function(get)
        local value = get(name)
        if not value then return nil end
        value = value:gsub("[^%w%.%- ]", function(c) return ("%%%02X"):format(c:byte()) end)
        return (value:gsub(" ", "+"))
    end
end
local function byPlatform(qq, wx)  -- chooses the value by the messenger that the player logged in with
    return function(get)
        local platform = tonumber(get("platform"))
        return platform == 1 and qq(get) or platform == 2 and wx(get) or "none"
    end
end
local function manager(name) return AppStatic:getManager(name) end
local function storeProduct(channel)
    return function(get)
        local products = manager("activity.activitymgr"):GetPaymentTmpl(tonumber(get("productId"))).productId
        return products[channel] or products.default
    end
end
local function orderSign(get)
    return manager("login.loginmanager"):OrderSign(tonumber(get("productId")), get("priceCent"))
end
local function with(map, more)  -- returns a new table: each channel needs its own, because choosing an area adds parameters
    local result = {}
    for name, value in pairs(map) do result[name] = value end
    for name, value in pairs(more or {}) do result[name] = value end
    return result
end
local zone, zone2, one, zero, empty = always("霜铁王冠记1区"), always("霜铁王冠记2区"), always("1"), always("0"), always("")

PLATFORM_INITURL, PLATFORM_INITPARAM = {}, {}

local loginBright = {bfuserid = "bfuserid", timestamp = "timestamp", sign = escaped("sign")}
local loginU8 = {app_id = "gameID", expand = "expand", platform_id = "uid", sp_id = "channel", token = "sid"}
local loginSigned = {playerId = "uid", playerLevel = "platPlayerLv", ts = "ts", playerSSign = escaped("gameAuthSign")}
PLATFORM_LOGINPARAM = {
    dolvinIOS = {token = "token", uid = "uid"}, vantorIOS = {token = "token", uid = "uid"},
    tarquel = {mem_id = "mem_id", user_token = "user_token"}, quessaIOS = {token = "token", user_id = "user_id"},
    mirova = {token = "token", username = "username"}, mirovaIOS = {token = "token", username = "username"},
    vantor = {signkey = "signkey"}, wimble = {sid = "sid", uid = "uid"}, pelmoIOS = {token = "sid", userid = "uid"},
    brightfall = with(loginBright), brightfallIOS = with(loginBright),
    brightfallGlobal = with(loginBright), brightfallGlobalIOS = with(loginBright),
    pelmoU8 = with(loginU8), pelmoU8Ro = with(loginU8), pelmoTak = with(loginU8),
    lusmer = {AccessToken = "loginAccessToken", UID = "loginUid"}, ostrel = {access_token = "loginAccessToken"},
    kembrid = {session = "session", uid = "uid"}, paltorn = with(loginSigned), sennfy = with(loginSigned),
    fendrik = {sid = "loginToken"},
    yarrowin = {openid = "openid", openkey = "accessToken", loginType = byPlatform(always("qq"), always("wx"))},
}

-- Parameters of orders for real money.
local order = {accountName = "loginPlatAccName", itemId = "productId", money = "priceCent", playerId = "roleId", sp = "loginSpName", sign = orderSign}
local detailed = with(order, {productDesc = "productDesc", productName = "productName", amount = money, sdkChannel = always(3)})
PLATFORM_LOGINURL, PLATFORM_PAYCOSTMONEY = {}, {}
PLATFORM_PAYURL, PLATFORM_PAYURLPARAM, PLATFORM_PAYCANCELURL, PLATFORM_PAYCANCELURLPARAM = {}, {}, {}, {}
for channel, place in pairs(channels) do
    PLATFORM_LOGINURL[channel] = address(place[1], place[2])
    PLATFORM_PAYCOSTMONEY[channel] = channel:find("^brightfall") and "USD" or "CNY"
    if channel ~= "yarrowin" then
        PLATFORM_PAYURL[channel] = address(place[1], "createOrder.do")
        PLATFORM_PAYURLPARAM[channel] = with((channel == "paltorn" or channel == "sennfy") and detailed or order)
        PLATFORM_PAYCANCELURL[channel] = address(place[1], "cancelOrder.do")
        PLATFORM_PAYCANCELURLPARAM[channel] = with(order, {cpOrderId = "cpOrderId"})
    end
end
PLATFORM_PAYCOMMITURL = {yarrowin = address(AREA_ACCOUNT_HOST, "ywPay.do")}
PLATFORM_PAYCOMMITPARAM = {yarrowin = {
    cpOrderId = "cpOrderId", itemId = "productId", money = "priceCent", openid = "openid", pf = "pf", pfkey = "pf_key",
    playerId = "playerId", loginType = byPlatform(always("qq"), always("wx")), sign = orderSign,
    openkey = byPlatform(function(get) return get("payToken") end, function(get) return get("accessToken") end),
}}

local payU8 = {
    buyNum = "buyNum", coinNum = "coinNum", extension = "loginPlatAccName", orderID = "cpOrderId", price = "price",
    productDesc = "productDesc", productId = "productId", productName = "productName", ratio = "ratio", roleId = "roleId",
    roleLevel = "roleLevel", roleName = "roleName", serverId = "serverId", serverName = "serverName",
}
local paySigned = {extReserved = "loginPlatAccName", productDesc = "productDesc", productName = "productName", requestId = "cpOrderId", sign = "sign", amount = money}
local function payBright(channel)
    return {cporderid = "cpOrderId", price = not channel:find("IOS$") and "price" or nil, productId = storeProduct(channel), merpriv = orElse("bfuserid", "")}
end
PLATFORM_PAYDATA = {
    dolvinIOS = {
        orderId = "cpOrderId", productName = "productName", roleName = "roleName", mappingId = storeProduct("dolvinIOS"),
        serverName = function() return (manager("login.loginmanager").gameSvrGrp or 1) .. "区" end,
        notify_url = always(address(AREA_ACCOUNT_HOST, "dvPay.do")), extraParam = joined("_", "loginPlatAccName", "productId"),
    },
    tarquel = {
        cpOrderId = "cpOrderId", price = "price", productDesc = "productDesc", productId = "productId", productName = "productName",
        roleName = "roleName", count = text("buyNum"), exchangeRate = always(10), currencyName = "currencyName_1", serverId = one,
        ext = always("ext"), partyName = empty, roleBalence = text("currency_1"), roleID = "roleId", roleLevel = text("roleLevel"),
        roleVip = zero, serverName = zone,
    },
    quessaIOS = {
        goodsDesc = "productDesc", goodsName = "productName", goodsPrice = text("priceCent"),
        extendInfo = joined("|", "loginPlatAccName", "productId", "cpOrderId"),
        products = function(get) return manager("activity.activitymgr"):GetQuessaProducts(tonumber(get("productId"))) end,
    },
    mirovaIOS = {
        product_name = "productName", role_name = "roleName", amount = money, extendsinfo = joined("|", "loginSpName", "cpOrderId"),
        serverid = one, servername = zone, role_id = "roleId",
    },
    mirova = {
        product_name = "productName", role_name = "roleName", token = "token", username = "username", priceCent = "priceCent",
        serverid = one, servername = zone, role_id = "roleId", extendsinfo = joined("|", "loginSpName", "cpOrderId"),
    },
    vantorIOS = {
        cpOrderID = "cpOrderId", gameRoleName = "roleName", productName = "productName", serverName = zone, serverId = one,
        gameRoleID = "roleId", gameUserBalance = text("currency_1"), vipLevel = zero, gameUserLevel = text("roleLevel"),
        partyName = empty, goodsID = "productId", count = text("buyNum"), amount = text("price"), callbackUrl = empty, extrasParams = empty,
    },
    vantor = {
        amount = "priceCent", callBackInfo = "cpOrderId", num = "buyNum", productId = "productId", productName = "productName",
        roleName = "roleName", zone = always(1), zoneName = zone, roleId = "roleId",
    },
    wimble = {
        body = "productDesc", cpTradeNo = "cpOrderId", roleName = "roleName", subject = "productName", roleId = "roleId",
        cpFee = "priceCent", serverId = always(1), serverName = zone, exInfo = empty, cpCallbackUrl = always(address(second, "wimblePay.do")),
    },
    brightfall = payBright("brightfall"), brightfallIOS = payBright("brightfallIOS"),
    brightfallGlobal = payBright("brightfallGlobal"), brightfallGlobalIOS = payBright("brightfallGlobalIOS"),
    pelmoIOS = {
        cpOrderId = "cpOrderId", cyType = "costType", cyAmount = text("priceCent"), itemid = storeProduct("pelmoIOS"),
        extrastr = function(get) return "pelmoios|" .. get("cpOrderId") .. "|" .. get("productId") end,
    },
    pelmoU8 = payU8, pelmoU8Ro = payU8, pelmoTak = payU8,
    lusmer = {
        cooperatorOrderSerial = "cpOrderId", cpUid = "loginUid", productName = "productName", totalPriceCent = "priceCent",
        ratio = always(0), extInfo = empty,
    },
    ostrel = {
        EXCHANGE_RATE = "ratio", GAMEMONEY_NAME = "productName", PRODUCT_COUNT = "buyNum", ROLE_BALANCE = "currency_1",
        ROLE_GRADE = "roleLevel", ROLE_ID = "roleId", ROLE_NAME = "roleName", SERVER_ID = "serverId", SERVER_NAME = "serverName",
        app_order_id = "cpOrderId", app_user_id = "roleId", app_user_name = "roleName", product_id = "productId",
        product_name = "productName", tessaly_user_id = "loginPlatAccName", ROLE_VIP = always(0), ROLE_USERPARTY = empty,
        amount = text("priceCent"), app_name = always("霜铁王冠记"), notify_uri = always(address(AREA_ACCOUNT_HOST, "otPay.do")),
    },
    kembrid = {
        cpOrderId = "cpOrderId", price = "price", roleId = "roleId", roleName = "roleName", balance = text("currency_1"), vip = zero,
        lv = text("roleLevel"), partyName = empty, serverName = empty,
    },
    paltorn = paySigned, sennfy = paySigned,
    fendrik = {accountId = "loginPlatAccName", cpOrderId = "cpOrderId", sign = "sign", amount = money, signType = always("MD5")},
    yarrowin = {amount = function(get) return ("%.14g"):format(get("priceCent") / 10) end},
}

-- Reports about the player's character: the kinds that a channel wants, and their parameters.
local function kinds(...)
    local wanted = {}
    for _, kind in ipairs {...} do wanted[kind] = true end
    return function(kind) return wanted[kind] or false end
end
local usual, growth, visits, bright3 = kinds(1, 2, 3, 4, 5, 6, 7), kinds(2, 3, 4), kinds(3, 4, 5), kinds(3, 4, 9)
PLATFORM_CHECKGAMEDATA = {
    tarquel = always(true), pelmoU8 = usual, pelmoU8Ro = usual, pelmoTak = usual, paltorn = usual, sennfy = usual, fendrik = usual,
    ostrel = kinds(2, 3, 4, 5), vantorIOS = growth, wimble = growth, vantor = kinds(2, 4), mirova = visits, yarrowin = visits,
    brightfall = bright3, brightfallIOS = bright3, brightfallGlobal = bright3, brightfallGlobalIOS = bright3,
}
local function byKind(names, otherwise) return function(get) return names[get("smTp")] or otherwise end end
local function dataU8(name)
    return {
        dataType = "smTp", roleName = "playerName", roleID = id("playerId"), roleLevel = text("playerLevel"), serverID = always(1),
        serverName = name, moneyNum = orElse("moneyNum", 0), item = orElse("itemName", ""), itemNumber = orElse("itemNumber", 0),
        priceInVirtualCurrency = orElse("itemPrice", 0),
    }
end
local dataBrightIOS = {
    gameRoleName = "playerName", gameServerID = "warName", bfuserid = "bfuserid", type = text("smTp"), gameLevel = text("playerLevel"),
    gameRoleID = id("playerId"), gameVipLv = zero,
}
local dataBright = with(dataBrightIOS, {gameAccountId = "loginPlatAccName", gameLevel = "playerLevel"})
local dataRank = {role = "playerName", sociaty = empty, area = empty, rank = text("playerLevel")}
PLATFORM_GAMEDATA = {
    tarquel = {
        roleName = "playerName", type = text("smTp"), partyName = empty, roleBalence = text("currency_1"), roleID = id("playerId"),
        roleLevel = text("playerLevel"), roleVip = zero, serverId = one, serverName = zone,
    },
    mirova = {
        game_level = "playerLevel", role_name = "playerName", token = "token", username = "username", type = text("smTp"),
        serverid = always(1), servername = zone, role_id = "playerId", op = byKind({[3] = 1, [4] = 2}, 3),
    },
    vantorIOS = {
        gameRoleName = "playerName", type = text("smTp"), serverId = one, serverName = zone, gameRoleID = id("playerId"),
        gameUserLevel = text("playerLevel"), vipLevel = zero, partyName = empty, gameUserBalance = text("currency_1"),
    },
    vantor = {roleLevel = "playerLevel", roleName = "playerName", zoneId = always(1), zoneName = zone, roleid = id("playerId")},
    wimble = {
        roleLevel = "playerLevel", roleName = "playerName", type = byKind({[2] = "create", [4] = "upgrade"}, "enter"),
        serverId = always(1), serverName = zone, roleId = id("playerId"), vipLevel = always(0),
        power = function() return manager("soldier.soldiermanager"):GetTotalFightPower() end,
    },
    brightfall = dataBright, brightfallGlobal = dataBright, brightfallIOS = dataBrightIOS, brightfallGlobalIOS = dataBrightIOS,
    pelmoU8 = dataU8(zone), pelmoU8Ro = dataU8(zone2), pelmoTak = dataU8(zone2),
    ostrel = {
        currencyName_1 = "currencyName_1", currency_1 = "currency_1", rolename = "playerName",
        type = byKind {[2] = "creaetRole", [3] = "enterServer", [4] = "levelUp", [5] = "exitServer"},
        zoneid = zero, roleid = id("playerId"), professionroleid = zero, rolelevel = text("playerLevel"), power = text("totalFightPower"),
        vip = zero, partyid = zero, partyroleid = zero,
    },
    paltorn = dataRank, sennfy = dataRank,
    fendrik = {
        roleCTime = "playerCreateTime", roleLevel = "playerLevel", roleName = "playerName", roleId = id("playerId"), zoneId = one,
        zoneName = zone,
    },
    yarrowin = {
        event_id = always(1), event_time = function() return os.time() end, appid = always(REPORT_APP_ID), openid = "openid",
        zone_id = always(1), zone_name = zone, platform = always(1),
        level = function(get) return get("smTp") ~= 8 and text("playerLevel")(get) or nil end,
        fight_value = function(get) return get("smTp") ~= 8 and text("totalFightPower")(get) or nil end,
    },
}

-- Channels that show the social button.
PLATFORM_FACEBOOK = {brightfall = true, brightfallIOS = true, brightfallGlobal = true, brightfallGlobalIOS = true}
