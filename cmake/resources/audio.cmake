# Music and sounds from the rules in data/audio/.
find_program(LUAJIT_PROGRAM luajit REQUIRED)
file(GLOB audio_rules CONFIGURE_DEPENDS data/audio/*.lua)
add_custom_command(OUTPUT ${CMAKE_BINARY_DIR}/audio.stamp
    COMMAND ${LUAJIT_PROGRAM} ${CMAKE_SOURCE_DIR}/data/audio/generate.lua ${GAME_RES_BUILT}
    COMMAND ${CMAKE_COMMAND} -E touch ${CMAKE_BINARY_DIR}/audio.stamp
    DEPENDS ${audio_rules} COMMENT "Music and sounds")
add_custom_target(resources_audio DEPENDS ${CMAKE_BINARY_DIR}/audio.stamp)
add_dependencies(resources resources_audio)
