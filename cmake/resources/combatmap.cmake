# Boards of fights from data/combatmap/.
find_program(LUAJIT_PROGRAM luajit REQUIRED)
add_custom_command(OUTPUT ${CMAKE_BINARY_DIR}/combatmap.stamp
    COMMAND ${LUAJIT_PROGRAM} ${CMAKE_SOURCE_DIR}/data/combatmap/generate.lua ${GAME_RES_BUILT}
    COMMAND ${CMAKE_COMMAND} -E touch ${CMAKE_BINARY_DIR}/combatmap.stamp
    DEPENDS ${CMAKE_SOURCE_DIR}/data/combatmap/generate.lua ${CMAKE_SOURCE_DIR}/data/buff/writer.lua COMMENT "Boards of fights")
add_custom_target(resources_combatmap DEPENDS ${CMAKE_BINARY_DIR}/combatmap.stamp)
add_dependencies(resources resources_combatmap)
