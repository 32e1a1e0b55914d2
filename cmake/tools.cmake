# Programs for those who build the game.
program(picturesheet tools/picturesheet.cpp PkgConfig::SDL)
program(skeletonsheet tools/skeletonsheet.cpp engine PkgConfig::SDL)
