# The client's layers above the battle simulation. Models and views register themselves, so they are object
# libraries: from a static library the linker would drop files that nothing refers to by name.
layer(engine STATIC src/engine base script)
target_link_libraries(engine PRIVATE PkgConfig::SDL PkgConfig::GL PkgConfig::PUGIXML PkgConfig::THAI PkgConfig::ZLIB CURL::libcurl)

# `models` is the client without its screens, `client` is all of it.
add_library(models INTERFACE)
add_library(client INTERFACE)
target_link_libraries(models INTERFACE engine rules native battle script base)
foreach(part packages app/controls app/models app/views app/debug update editor)
    string(REPLACE "/" "_" name ${part})
    layer(${name} OBJECT src/${part} base script engine rules native battle OpenSSL::Crypto)
    if(GAME_SANITIZE AND part MATCHES "views|debug|update|editor")
        # Without optimisation this code compiles three times as fast, and tests spend little time in it.
        target_compile_options(${name} PRIVATE -O0)
    endif()
    set(whole client)
    if(part MATCHES "packages|controls|models|debug")
        set(whole models)
    endif()
    target_link_libraries(${whole} INTERFACE ${name})
    target_sources(${whole} INTERFACE $<TARGET_OBJECTS:${name}>)
endforeach()
target_link_libraries(client INTERFACE models)
target_link_libraries(app_models PRIVATE PkgConfig::PUGIXML PkgConfig::ZIP)  # spreadsheets of the editor
target_link_libraries(models INTERFACE PkgConfig::PUGIXML PkgConfig::ZIP polyclipping)  # navigation meshes of the editor
target_compile_definitions(app_debug PRIVATE "$<$<CONFIG:Debug>:GAME_DEBUG_BUILD>")

add_library(webserver STATIC devserver/web/webserver.cpp)
target_include_directories(webserver PUBLIC ${CMAKE_SOURCE_DIR})
target_link_libraries(webserver PUBLIC Threads::Threads)

file(GLOB_RECURSE devserver_sources CONFIGURE_DEPENDS devserver/*.cpp)
list(REMOVE_ITEM devserver_sources ${CMAKE_SOURCE_DIR}/devserver/web/webserver.cpp)
list(REMOVE_ITEM devserver_sources ${CMAKE_SOURCE_DIR}/devserver/main.cpp)
# Each file of the features is compiled by itself, since many of them use the same internal names (`City`,
# `end`).
file(GLOB devserver_features CONFIGURE_DEPENDS devserver/features/*.cpp)
list(REMOVE_ITEM devserver_sources ${devserver_features})
compile_together(devserver_groups together ${TOGETHER} ${devserver_sources})
add_library(devserver_parts OBJECT ${devserver_groups} ${devserver_features} ${record_classes}/row/fields.cpp)
target_include_directories(devserver_parts PUBLIC ${CMAKE_SOURCE_DIR})
target_link_libraries(devserver_parts PUBLIC webserver rules native battle script base PkgConfig::SQLITE OpenSSL::Crypto)
target_precompile_headers(devserver_parts REUSE_FROM base)
check_groups(devserver_parts base "${devserver_sources}")

program(game src/main.cpp client PkgConfig::SDL)
program(gameserver devserver/main.cpp devserver_parts)
target_sources(gameserver PRIVATE $<TARGET_OBJECTS:devserver_parts>)
