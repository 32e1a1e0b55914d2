# Tasks, chapters and stories from the rules in data/guide/.
file(GLOB guide_rules CONFIGURE_DEPENDS data/guide/*.lua data/economy/writer.lua)
find_program(LUAJIT_PROGRAM luajit REQUIRED)
add_custom_command(OUTPUT ${CMAKE_BINARY_DIR}/guide.stamp
    COMMAND ${LUAJIT_PROGRAM} ${CMAKE_SOURCE_DIR}/data/guide/generate.lua ${GAME_RES_BUILT}
    COMMAND ${CMAKE_COMMAND} -E touch ${CMAKE_BINARY_DIR}/guide.stamp
    DEPENDS ${guide_rules} COMMENT "Tasks and stories")
list(APPEND generated_texts ${CMAKE_BINARY_DIR}/guide.stamp)
add_custom_target(resources_guide DEPENDS ${CMAKE_BINARY_DIR}/guide.stamp)
add_dependencies(resources resources_guide)
