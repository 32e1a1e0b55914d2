# The world map's ground, scenery, paths and tables from the rules in data/worldmap/.
find_program(LUAJIT_PROGRAM luajit REQUIRED)
file(GLOB worldmap_rules CONFIGURE_DEPENDS data/worldmap/*.lua data/city/solid.lua data/city/houses.lua data/art/draw.lua data/art/palette.lua data/economy/writer.lua)
add_custom_command(OUTPUT ${CMAKE_BINARY_DIR}/worldmap.stamp
    COMMAND ${LUAJIT_PROGRAM} ${CMAKE_SOURCE_DIR}/data/worldmap/generate.lua ${GAME_RES_BUILT}
    COMMAND ${CMAKE_COMMAND} -E touch ${CMAKE_BINARY_DIR}/worldmap.stamp
    DEPENDS ${worldmap_rules} COMMENT "The world map")
list(APPEND generated_texts ${CMAKE_BINARY_DIR}/worldmap.stamp)
add_custom_target(resources_worldmap DEPENDS ${CMAKE_BINARY_DIR}/worldmap.stamp)
add_dependencies(resources resources_worldmap)
