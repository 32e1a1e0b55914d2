# Programs for those who build the game.
program(picturesheet tools/picturesheet.cpp PkgConfig::SDL)
program(skeletonsheet tools/skeletonsheet.cpp engine PkgConfig::SDL)
add_library(gallery OBJECT tools/gallery.cpp)
target_link_libraries(gallery PUBLIC engine)
target_include_directories(gallery PUBLIC ${CMAKE_SOURCE_DIR})
target_precompile_headers(gallery REUSE_FROM base)
program(shot tools/shot.cpp gallery)
target_link_libraries(test_engine PRIVATE gallery)
