# Tables of effects, triggers, skills and the academy from the rules in data/buff/ and data/skills/.
find_program(LUAJIT_PROGRAM luajit REQUIRED)
file(GLOB_RECURSE battle_rules CONFIGURE_DEPENDS data/buff/*.lua data/skills/*.lua data/art/draw.lua data/art/palette.lua)
add_custom_command(OUTPUT ${CMAKE_BINARY_DIR}/battletables.stamp
    COMMAND ${LUAJIT_PROGRAM} ${CMAKE_SOURCE_DIR}/data/buff/generate.lua ${GAME_RES_BUILT}
    COMMAND ${CMAKE_COMMAND} -E touch ${CMAKE_BINARY_DIR}/battletables.stamp
    DEPENDS ${battle_rules} COMMENT "Effect, trigger and skill tables")
list(APPEND generated_texts ${CMAKE_BINARY_DIR}/battletables.stamp)
add_custom_target(resources_battletables DEPENDS ${CMAKE_BINARY_DIR}/battletables.stamp)
add_dependencies(resources resources_battletables)
