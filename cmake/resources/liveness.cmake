# The country war's activity score from the rules in data/liveness/.
file(GLOB liveness_rules CONFIGURE_DEPENDS data/liveness/*.lua data/economy/writer.lua data/art/draw.lua data/art/palette.lua)
find_program(LUAJIT_PROGRAM luajit REQUIRED)
add_custom_command(OUTPUT ${CMAKE_BINARY_DIR}/liveness.stamp
    COMMAND ${LUAJIT_PROGRAM} ${CMAKE_SOURCE_DIR}/data/liveness/generate.lua ${GAME_RES_BUILT}
    COMMAND ${CMAKE_COMMAND} -E touch ${CMAKE_BINARY_DIR}/liveness.stamp
    DEPENDS ${liveness_rules} COMMENT "Liveness")
list(APPEND generated_texts ${CMAKE_BINARY_DIR}/liveness.stamp)
add_custom_target(resources_liveness DEPENDS ${CMAKE_BINARY_DIR}/liveness.stamp)
add_dependencies(resources resources_liveness)
