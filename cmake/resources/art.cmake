# Panels, buttons, bars, currency icons and marks from the shapes in data/art/.
find_program(LUAJIT_PROGRAM luajit REQUIRED)
file(GLOB art_shapes CONFIGURE_DEPENDS data/art/*.lua)
add_custom_command(OUTPUT ${CMAKE_BINARY_DIR}/art.stamp
    COMMAND ${LUAJIT_PROGRAM} ${CMAKE_SOURCE_DIR}/data/art/generate.lua ${GAME_RES_BUILT}
    COMMAND ${CMAKE_COMMAND} -E touch ${CMAKE_BINARY_DIR}/art.stamp
    DEPENDS ${art_shapes} COMMENT "Art kit")
add_custom_target(resources_art DEPENDS ${CMAKE_BINARY_DIR}/art.stamp)
add_dependencies(resources resources_art)
