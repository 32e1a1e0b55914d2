-- What the table of characters and words (../traditional.lua) can't know.
return {["简体中文"] = "简体中文", ["充 值"] = "儲 值"}
