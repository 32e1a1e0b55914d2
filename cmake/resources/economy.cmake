# Config tables of heroes, soldiers, buildings, items and shops from the rules in data/economy/.
file(GLOB economy_rules CONFIGURE_DEPENDS data/economy/*.lua data/city/plots.lua)
find_program(LUAJIT_PROGRAM luajit REQUIRED)
add_custom_command(OUTPUT ${CMAKE_BINARY_DIR}/economy.stamp
    COMMAND ${LUAJIT_PROGRAM} ${CMAKE_SOURCE_DIR}/data/economy/generate.lua ${GAME_RES_BUILT}
    COMMAND ${CMAKE_COMMAND} -E touch ${CMAKE_BINARY_DIR}/economy.stamp
    DEPENDS ${economy_rules} COMMENT "Economy and army tables")
list(APPEND generated_texts ${CMAKE_BINARY_DIR}/economy.stamp)
add_custom_target(resources_economy DEPENDS ${CMAKE_BINARY_DIR}/economy.stamp)
add_dependencies(resources resources_economy)
