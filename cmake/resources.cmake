# The resource folder that programs read: res/ itself, over it what generators and joined fragments make.
set(GAME_RES ${CMAKE_SOURCE_DIR}/res)
set(GAME_RES_BUILT ${CMAKE_BINARY_DIR}/res)
file(MAKE_DIRECTORY ${GAME_RES_BUILT})
set_source_files_properties(src/base/files.cpp PROPERTIES COMPILE_DEFINITIONS "GAME_RES=\"${GAME_RES}\";GAME_RES_BUILT=\"${GAME_RES_BUILT}\"")
add_custom_target(resources ALL)

# One generator a file in cmake/resources/: each adds its own command and makes `resources` depend on it.
file(GLOB generators CONFIGURE_DEPENDS cmake/resources/*.cmake)
foreach(generator ${generators})
    include(${generator})
endforeach()
