-- Settings of the editor build, read in place of "config.lua".
DEBUG = 2
LANGUAGE = "zh_cn"
IS_EDITOR = true

-- The folder that the editor works in, and the one below whose "res/" it writes the game's tables. Without them it works in
-- "VH284Editor/" of the writable folder. `--work FOLDER` names another folder for both.
WORKING_PATH = nil
EXPORT_PATH = nil

EDITOR_PAGES = nil  -- "all", or the tab of one more page: "skill edit"

-- A conversion's configuration may name folders of the device where it was written: the beginning of their paths there, and here.
DEVELOPER_FOLDER = nil
DEVELOPER_FOLDER_HERE = nil
