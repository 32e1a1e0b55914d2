# Skeletons of figures, effects and engines from the rules in data/skeleton/.
find_program(LUAJIT_PROGRAM luajit REQUIRED)
file(GLOB skeleton_rules CONFIGURE_DEPENDS data/skeleton/*.lua data/art/draw.lua data/art/palette.lua data/economy/looks.lua)
add_custom_command(OUTPUT ${CMAKE_BINARY_DIR}/skeleton.stamp
    COMMAND ${LUAJIT_PROGRAM} ${CMAKE_SOURCE_DIR}/data/skeleton/generate.lua ${GAME_RES_BUILT}
    COMMAND ${CMAKE_COMMAND} -E touch ${CMAKE_BINARY_DIR}/skeleton.stamp
    DEPENDS ${skeleton_rules} COMMENT "Skeletons")
add_custom_target(resources_skeleton DEPENDS ${CMAKE_BINARY_DIR}/skeleton.stamp)
add_dependencies(resources resources_skeleton)
