# Keeps builds fast: a compiler cache that checkouts in different folders share, the fastest linker, and precompiled
# headers of the standard library.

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

# Precompiles the common standard headers for `target`, and any others that are given.
function(precompile target)
  target_precompile_headers(${target} PRIVATE <algorithm> <array> <atomic> <chrono> <cmath> <coroutine> <cstdint>
    <functional> <map> <memory> <mutex> <optional> <span> <string> <string_view> <thread> <type_traits>
    <unordered_map> <utility> <variant> <vector> <fmt/format.h> ${ARGN})
  target_compile_options(${target} PRIVATE $<$<COMPILE_LANGUAGE:CXX>:-fpch-preprocess>)
endfunction()

# In a unit as large as a batch, the compiler would otherwise stop inlining small functions that are called often.
add_compile_options($<$<CONFIG:Release>:--param=inline-unit-growth=300>)

set(BATCH 8 CACHE STRING "Maximum number of files that are compiled together; 1 reveals missing includes")

# Compiles the given files for `target` in batches from one folder, so that they share the cost of headers and
# templates. The hash of its name decides in which batch a file goes, so adding or deleting one changes no other batch.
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

# Splits a batch with too many files by the next bit of their hashes.
function(add_batch target name bit)
  set(options)
  if(name MATCHES "^client-rules")  # results must be the same on every processor
    set(options -ffp-contract=off)
  elseif(name MATCHES "^client-core-memos")  # the only folder that uses the generated headers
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
    # The compiler takes the whole batch for a header, and warns about types that only one of its files knows.
    set_source_files_properties(${batch} PROPERTIES COMPILE_OPTIONS "-Wno-subobject-linkage;${options}")
  endif()
endfunction()
