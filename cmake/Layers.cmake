# A layer is every source file below its folder, as one library. Its users include "layer/folder/Class.h".
# Without a source file it is headers alone.
function(add_layer name)
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS *.cpp)
    list(FILTER sources EXCLUDE REGEX "/main\\.cpp$")
    if(sources)
        add_library(${name} STATIC ${sources})
        # Twice as many as usual, since files of a layer share most of their headers: that saves a fifth of the time.
        set_target_properties(${name} PROPERTIES UNITY_BUILD_BATCH_SIZE 16)
        set(scope PUBLIC)
    else()
        add_library(${name} INTERFACE)
        set(scope INTERFACE)
    endif()
    target_include_directories(${name} ${scope} ${PROJECT_SOURCE_DIR}/src)
    target_link_libraries(${name} ${scope} ${ARGN})
    if(sources)
        check_names(${name})
    endif()
endfunction()

# Has the target "names" compile all files of a target as one, without a result. So it finds whatever two of them call the
# same, before a new file brings the two into one group.
add_custom_target(names)
function(check_names target)
    get_target_property(sources ${target} SOURCES)
    add_library(${target}_names OBJECT EXCLUDE_FROM_ALL ${sources})
    set_target_properties(${target}_names PROPERTIES UNITY_BUILD ON UNITY_BUILD_BATCH_SIZE 0 EXPORT_COMPILE_COMMANDS OFF)
    target_compile_options(${target}_names PRIVATE -fsyntax-only)
    target_compile_definitions(${target}_names PRIVATE $<TARGET_PROPERTY:${target},COMPILE_DEFINITIONS>)
    target_include_directories(${target}_names PRIVATE $<TARGET_PROPERTY:${target},INCLUDE_DIRECTORIES>)
    target_link_libraries(${target}_names PRIVATE $<TARGET_PROPERTY:${target},LINK_LIBRARIES>)
    add_dependencies(names ${target}_names)
endfunction()

# A layer that reads what comes from outside, such as pictures, archives and messages. A fault there ends the program, and
# lets nobody in.
function(protect name)
    target_compile_options(${name} PRIVATE
        "$<$<CONFIG:RelWithDebInfo>:-fstack-protector-strong;-D_FORTIFY_SOURCE=2;-D_GLIBCXX_ASSERTIONS>")
endfunction()

# A Debian package found through pkg-config, as the target PkgConfig::NAME.
function(find_installed name module)
    pkg_check_modules(${name} REQUIRED IMPORTED_TARGET GLOBAL ${module})
endfunction()

# Makes the bytes of a file part of a layer, as the global std::string_view SYMBOL.
function(embed_file layer file symbol)
    set(path ${CMAKE_CURRENT_SOURCE_DIR}/${file})
    set(source ${CMAKE_CURRENT_BINARY_DIR}/${symbol}.cpp)
    add_custom_command(OUTPUT ${source} DEPENDS ${path} ${PROJECT_SOURCE_DIR}/cmake/Embed.cmake VERBATIM
        COMMAND ${CMAKE_COMMAND} -DFILE=${path} -DSYMBOL=${symbol} -DSOURCE=${source}
                -P ${PROJECT_SOURCE_DIR}/cmake/Embed.cmake)
    target_sources(${layer} PRIVATE ${source})
endfunction()
