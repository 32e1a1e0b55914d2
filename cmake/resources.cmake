# The resource folder that programs read. The lowest layer consists of the files that generators make and that
# are joined from fragments. Delivered files in res/ replace them, and tables that were changed in the editor
# (data/edited) replace both. tools/gather collects a package in the same order.
set(GAME_RES_BUILT ${CMAKE_BINARY_DIR}/res)
file(MAKE_DIRECTORY ${GAME_RES_BUILT})
# Programs read these lists, which are next to them: resources.txt names the resource folders, sources.txt the
# folder with the sources. If the compiler's commands contained these paths, checkouts couldn't share compiled
# files.
file(RELATIVE_PATH sources ${CMAKE_RUNTIME_OUTPUT_DIRECTORY} ${CMAKE_SOURCE_DIR})
file(WRITE ${CMAKE_RUNTIME_OUTPUT_DIRECTORY}/resources.txt "${sources}data/edited\n${sources}res\n../res\n")
file(WRITE ${CMAKE_RUNTIME_OUTPUT_DIRECTORY}/sources.txt "${sources}")
add_custom_target(resources ALL)
find_program(LUAJIT_PROGRAM luajit REQUIRED)

# Runs data/<folder>/generate.lua whenever a file there, or one of the other files named here, has changed.
# The generator can't read any others.
function(generate_resources folder comment)
    file(GLOB_RECURSE rules RELATIVE ${CMAKE_SOURCE_DIR} CONFIGURE_DEPENDS data/${folder}/*.lua ${ARGN})
    set(stamp ${CMAKE_BINARY_DIR}/${folder}.stamp)
    add_custom_command(OUTPUT ${stamp}
        COMMAND tools/generate ${folder} ${GAME_RES_BUILT} ${rules}
        COMMAND ${CMAKE_COMMAND} -E touch ${stamp}
        WORKING_DIRECTORY ${CMAKE_SOURCE_DIR}
        DEPENDS ${rules} tools/generate COMMENT ${comment} VERBATIM)
    set(generated ${generated} ${stamp} PARENT_SCOPE)
endfunction()

set(enemies data/economy/writer.lua data/economy/columns.lua data/economy/enemies.lua data/economy/herolist.lua data/economy/soldierranks.lua)
set(drawing data/art/draw.lua data/art/brush.lua data/art/cut.lua data/art/palette.lua data/art/chance.lua)
generate_resources(alliance "Alliances" data/economy/writer.lua ${drawing})
generate_resources(abyss "The abyss" ${enemies} ${drawing})
generate_resources(arena "The arena" ${enemies} ${drawing})
generate_resources(activity "Events and offers" data/economy/writer.lua ${drawing})
generate_resources(art "Art kit" data/worldmap/plants.lua data/worldmap/hues.lua)
generate_resources(audio "Music and sounds")
generate_resources(buff "Effect, trigger and skill tables" data/skills/*.lua data/icons/*.lua data/economy/spells.lua ${enemies} ${drawing})
generate_resources(city "The home city's pictures" data/worldmap/plants.lua data/worldmap/hues.lua ${drawing})
generate_resources(combatmap "Boards of fights" data/buff/writer.lua data/art/nature.lua data/art/hex.lua data/art/grounds.lua data/worldmap/plants.lua data/worldmap/hues.lua ${drawing})
generate_resources(economy "Economy and army tables" data/city/*.lua ${drawing} data/worldmap/lands.lua data/skills/rules.lua data/skills/given/treasures.lua)
generate_resources(guide "Tasks and stories" data/economy/writer.lua data/economy/columns.lua data/economy/soldierranks.lua data/worldmap/lands.lua data/war/worksilver.lua data/tags/tags.lua src/native/tags/*.h data/schemas/*.lua devserver/schemas.lua tools/schemas.lua)
generate_resources(heroes "Heroes" data/skeleton/rig.lua ${drawing})
generate_resources(icons "Items, equipment and signs" data/economy/writer.lua ${drawing})
generate_resources(liveness "The war's activity score" data/economy/writer.lua ${drawing})
generate_resources(rooms "Rooms" data/skeleton/rig.lua ${drawing})
generate_resources(skeleton "Skeletons" data/city/*.lua data/art/rampart.lua data/art/country.lua data/art/icons.lua ${drawing})
generate_resources(soldiers "Soldiers" data/skeleton/rig.lua ${drawing})
generate_resources(tags "Message tags" data/economy/writer.lua src/native/tags/*.h)
generate_resources(war "The country war" ${enemies} ${drawing})
generate_resources(worldmap "The lands" data/city/solid.lua data/city/surface.lua data/city/houses.lua data/economy/playerlevels.lua ${enemies} ${drawing})
generate_resources(warmap "The war's land" data/art/nature.lua data/worldmap/plants.lua data/worldmap/barriers.lua data/worldmap/hues.lua data/war/land.lua data/city/solid.lua data/city/surface.lua data/city/houses.lua data/economy/writer.lua ${drawing})

# Joins the record schemas and the language files, which have one fragment for each feature. Generators write
# some of the fragments.
file(GLOB_RECURSE fragments CONFIGURE_DEPENDS data/schemas/*.lua data/language/*.lua)
add_custom_command(OUTPUT ${CMAKE_BINARY_DIR}/joined.stamp
    COMMAND tools/generate --check ${GAME_RES_BUILT}
    COMMAND ${LUAJIT_PROGRAM} tools/join-data.lua ${GAME_RES_BUILT}
    COMMAND ${CMAKE_COMMAND} -E touch ${CMAKE_BINARY_DIR}/joined.stamp
    WORKING_DIRECTORY ${CMAKE_SOURCE_DIR}
    DEPENDS tools/join-data.lua tools/schemas.lua tools/translate.lua ${fragments} ${generated} COMMENT "Schemas and languages" VERBATIM)
add_custom_target(joined_data DEPENDS ${CMAKE_BINARY_DIR}/joined.stamp)
add_dependencies(resources joined_data)
