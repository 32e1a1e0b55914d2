-- Settings of the editor build, read instead of "config.lua".
DEBUG = 2
LANGUAGE = "zh_cn"
IS_EDITOR = true

-- The editor's work folder, and the folder with the "res/" to which it writes the game's tables. By default both are
-- "VH284Editor/" in the writable folder. `--work FOLDER` sets both.
WORKING_PATH = nil
EXPORT_PATH = nil

EDITOR_PAGES = nil  -- "all", or the tab of one additional page: "skill edit"

-- The configuration of a conversion can contain absolute paths of the device where it was written. The first value is the beginning of these
-- paths, the second one replaces it.
DEVELOPER_FOLDER = nil
DEVELOPER_FOLDER_HERE = nil
