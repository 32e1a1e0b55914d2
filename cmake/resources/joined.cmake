# Record schemas and language files, joined from one fragment for each feature. Generators that translate texts add their
# stamp to generated_texts.
file(GLOB_RECURSE fragments CONFIGURE_DEPENDS data/schemas/*.lua data/language/*.lua)
add_custom_command(OUTPUT ${GAME_RES_BUILT}/joined.stamp
    COMMAND luajit tools/join-data.lua ${GAME_RES_BUILT}
    COMMAND ${CMAKE_COMMAND} -E touch ${GAME_RES_BUILT}/joined.stamp
    WORKING_DIRECTORY ${CMAKE_SOURCE_DIR}
    DEPENDS tools/join-data.lua ${fragments} ${generated_texts})
add_custom_target(joined_data DEPENDS ${GAME_RES_BUILT}/joined.stamp)
add_dependencies(resources joined_data)
