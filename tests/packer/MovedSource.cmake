# Builds a small content, moves and removes sources of it, and builds again: no pack of the old ones may be left.
#   cmake -D PACK=PACKER -D CONTENT=FOLDER -D GENERATOR=NAME -P MovedSource.cmake

set(project ${CMAKE_CURRENT_BINARY_DIR}/moved_source)
set(sources ${project}/content/application)
file(REMOVE_RECURSE ${project})
file(COPY ${CONTENT}/CMakeLists.txt DESTINATION ${project}/content)
file(WRITE ${project}/CMakeLists.txt "
cmake_minimum_required(VERSION 3.25)
project(MovedSource NONE)
add_executable(pack IMPORTED)
set_target_properties(pack PROPERTIES IMPORTED_LOCATION ${PACK})
add_subdirectory(content)
")

function(build_and_expect)
    execute_process(COMMAND ${CMAKE_COMMAND} --build ${project}/build OUTPUT_QUIET COMMAND_ERROR_IS_FATAL ANY)
    file(GLOB packs RELATIVE ${project}/build/packed/application ${project}/build/packed/application/*.pak)
    list(TRANSFORM packs REPLACE "-.*" "")
    if(NOT "${packs}" STREQUAL "${ARGN}")
        message(FATAL_ERROR "expected the packs \"${ARGN}\", not \"${packs}\"")
    endif()
endfunction()

file(WRITE ${sources}/lobby.pak/hint.txt "Play!")
file(WRITE ${sources}/store.pak/hint.txt "Buy!")
execute_process(COMMAND ${CMAKE_COMMAND} -G ${GENERATOR} -S ${project} -B ${project}/build
    OUTPUT_QUIET COMMAND_ERROR_IS_FATAL ANY)
build_and_expect(lobby store)
file(RENAME ${sources}/lobby.pak ${sources}/hall.pak)
build_and_expect(hall store)
file(REMOVE_RECURSE ${sources}/store.pak)
build_and_expect(hall)
