# Programs for those who build the game.
program(picturesheet tools/picturesheet.cpp PkgConfig::SDL)
