# The home city's ground and buildings, and what these say about their levels, from the shapes in data/city/.
find_program(LUAJIT_PROGRAM luajit REQUIRED)
file(GLOB city_shapes CONFIGURE_DEPENDS data/city/*.lua data/art/draw.lua data/art/palette.lua)
add_custom_command(OUTPUT ${CMAKE_BINARY_DIR}/city.stamp
    COMMAND ${LUAJIT_PROGRAM} ${CMAKE_SOURCE_DIR}/data/city/generate.lua ${GAME_RES_BUILT}
    COMMAND ${CMAKE_COMMAND} -E touch ${CMAKE_BINARY_DIR}/city.stamp
    DEPENDS ${city_shapes} COMMENT "The home city's pictures")
list(APPEND generated_texts ${CMAKE_BINARY_DIR}/city.stamp)
add_custom_target(resources_city DEPENDS ${CMAKE_BINARY_DIR}/city.stamp)
add_dependencies(resources resources_city)
