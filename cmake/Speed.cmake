# What keeps building fast: a compiler cache that a checkout in another folder hits too, the fastest linker
# there is, and the standard library's headers parsed once.

find_program(CCACHE ccache)
if(CCACHE)
  set(launcher ${CMAKE_COMMAND} -E env CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1
      CCACHE_SLOPPINESS=pch_defines,time_macros ${CCACHE})
  set(CMAKE_C_COMPILER_LAUNCHER ${launcher})
  set(CMAKE_CXX_COMPILER_LAUNCHER ${launcher})
endif()

find_program(MOLD mold)
if(MOLD)
  add_link_options(-fuse-ld=mold)
endif()

# Gives `target` the common standard headers, and those named behind it, precompiled.
function(precompile target)
  target_precompile_headers(${target} PRIVATE <algorithm> <array> <atomic> <chrono> <cmath> <coroutine> <cstdint>
    <functional> <map> <memory> <mutex> <optional> <span> <string> <string_view> <thread> <type_traits>
    <unordered_map> <utility> <variant> <vector> <fmt/format.h> ${ARGN})
  target_compile_options(${target} PRIVATE $<$<COMPILE_LANGUAGE:CXX>:-fpch-preprocess>)
endfunction()

# In a unit as large as a batch the compiler would cease to inline what is small and often called.
add_compile_options($<$<CONFIG:Release>:--param=inline-unit-growth=300>)

set(BATCH 8 CACHE STRING "Most files that are compiled together; with 1 each shows what it forgot to include")

# Compiles the files behind `target` in batches from one folder, so that they share the work that headers and templates
# cost. A file finds its batch by a hash of its name: one that is added or goes touches no other batch.
function(add_in_batches target)
  foreach(source ${ARGN})
    file(RELATIVE_PATH source ${CMAKE_SOURCE_DIR} ${source})
    get_filename_component(folder ${source} DIRECTORY)
    string(REPLACE "/" "-" folder ${folder})
    list(APPEND folders ${folder})
    list(APPEND in_${folder} ${source})
  endforeach()
  list(REMOVE_DUPLICATES folders)
  foreach(folder ${folders})
    add_batch(${target} ${folder} 0 ${in_${folder}})
  endforeach()
endfunction()

# Too many files for one batch are parted by the next bit of their hashes.
function(add_batch target name bit)
  set(options)
  if(name MATCHES "^client-rules")  # must come to the same numbers everywhere, so no processor may round its own way
    set(options -ffp-contract=off)
  elseif(name MATCHES "^client-core-memos")  # alone sees what is made of its schemas
    set(options -isystem${CMAKE_BINARY_DIR}/memos)
  endif()
  list(LENGTH ARGN count)
  if(count GREATER ${BATCH})
    set(half0)
    set(half1)
    foreach(source ${ARGN})
      string(MD5 hash ${source})
      string(SUBSTRING ${hash} 0 8 hash)
      math(EXPR half "0x${hash} >> ${bit} & 1")
      list(APPEND half${half} ${source})
    endforeach()
    math(EXPR bit "${bit} + 1")
    add_batch(${target} ${name}0 ${bit} ${half0})
    add_batch(${target} ${name}1 ${bit} ${half1})
  elseif(count EQUAL 1)
    target_sources(${target} PRIVATE ${ARGN})
    set_source_files_properties(${ARGN} PROPERTIES COMPILE_OPTIONS "${options}")
  elseif(count GREATER 1)
    list(TRANSFORM ARGN REPLACE "(.+)" "#include \"\\1\"\n" OUTPUT_VARIABLE includes)
    string(JOIN "" includes ${includes})
    set(batch ${CMAKE_BINARY_DIR}/batches/${target}/${name}.cpp)
    file(CONFIGURE OUTPUT ${batch} CONTENT "${includes}" @ONLY)
    target_sources(${target} PRIVATE ${batch})
    # What only one file of a batch knows is taken for part of a header.
    set_source_files_properties(${batch} PROPERTIES COMPILE_OPTIONS "-Wno-subobject-linkage;${options}")
  endif()
endfunction()
