-- Makes the game's skeletons: luajit generate.lua <resource folder>
local here = arg[0]:match("^(.*/)") or "./"
package.path = here .. "?.lua;" .. here .. "../art/?.lua;" .. here .. "../economy/?.lua;" .. package.path
require("rig").folder = arg[1]
require("figures")()
require("effects")()
require("machines")()
require("scenery")()
require("warplay")()
