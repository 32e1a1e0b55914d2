-- Settings of this build. "platformcfg.lua" beside it, when there is one, may change every value.
DEBUG = 2                     -- above 1 more is logged
LANGUAGE = "zh_cn"            -- the language that texts are written in

-- The game server of the developer login, and its test network: a saved address that begins with the prefix makes the
-- login scene a developer's.
SERVER_IP = "127.0.0.1"
SERVER_PORT = 1541
TEST_SERVER_PREFIX = "127.0.0."
TEST_SERVER_IP = "127.0.0.1"
DEV_DEFAULT_ACCOUNT = "1001"
DEV_LOGIN_PASSWORD = "devpassworda"  -- known to the development server only

-- Some channels bring their own art.
PLATFORM_RESPATHMAP = {}
function PLATFORM_RESPATH(path) return PLATFORM_RESPATHMAP[path] or path end

-- The hot update. Without an address the game starts as it is. The key is Ed25519, 64 hexadecimal digits.
UPDATE_ADDRESS = ""
UPDATE_PUBLIC_KEY = ""
NETWORK_KIND = "WIFI"  -- until a channel's kit tells it
