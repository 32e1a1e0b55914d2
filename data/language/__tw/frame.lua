-- Exceptions from the automatic conversion (../traditional.lua).
return {["简体中文"] = "简体中文", ["充 值"] = "儲 值"}
