# Most of the compiler's time goes into the headers of libraries, so they are compiled once. Our own
# headers stay out: an edit of one would compile everything anew.
set(LIBRARY_HEADERS
  <algorithm> <array> <chrono> <cmath> <coroutine> <filesystem> <fstream> <functional> <map> <memory>
  <optional> <ranges> <set> <sstream> <string> <string_view> <unordered_map> <variant> <vector>
  <fmt/format.h> <glm/glm.hpp> <glm/gtc/quaternion.hpp> <nlohmann/json.hpp>)

# precompile(NAME HEADERS ... LIBRARIES ... OPTIONS ...) compiles headers for use_precompiled.
#
# A precompiled header holds the path of its build folder. So that worktrees still share ccache, it
# isn't cached itself, and ccache reads a sum of the headers' text in its place.
function(precompile name)
  cmake_parse_arguments(PARSE_ARGV 1 given "" "" "HEADERS;LIBRARIES;OPTIONS")
  set(source ${CMAKE_CURRENT_BINARY_DIR}/${name}.cpp)
  list(TRANSFORM given_HEADERS PREPEND "#include " OUTPUT_VARIABLE includes)
  list(JOIN includes "\n" includes)
  file(CONFIGURE OUTPUT ${source} CONTENT "${includes}\n")

  add_library(${name} OBJECT ${source})
  target_link_libraries(${name} PRIVATE ${given_LIBRARIES})
  target_compile_options(${name} PRIVATE ${given_OPTIONS})
  target_precompile_headers(${name} PRIVATE ${given_HEADERS})
  set_target_properties(${name} PROPERTIES CXX_COMPILER_LAUNCHER "")

  execute_process(COMMAND ${CMAKE_CXX_COMPILER} -std=c++20 -E -P ${source}
    OUTPUT_VARIABLE text COMMAND_ERROR_IS_FATAL ANY)
  string(SHA256 sum "${text}")
  set(compiled ${CMAKE_CURRENT_BINARY_DIR}/CMakeFiles/${name}.dir/cmake_pch.hxx.pch)
  file(CONFIGURE OUTPUT ${compiled}.sum CONTENT "${sum}\n")
  # An updated package brings files with the date of their making, which no build takes for newer.
  execute_process(COMMAND find /usr/include /usr/lib/llvm-19/lib/clang -type f -cnewer ${compiled} -print -quit
    OUTPUT_VARIABLE updated ERROR_QUIET)
  if(updated)
    file(REMOVE ${compiled})
  endif()
  set_target_properties(${name} PROPERTIES COMPILED_HEADERS ${compiled} SHARED_OPTIONS "${given_OPTIONS}")
endfunction()

# In place of CMake's REUSE_FROM, whose absolute paths would keep ccache from finding anything.
function(use_precompiled target name)
  get_target_property(compiled ${name} COMPILED_HEADERS)
  get_target_property(options ${name} SHARED_OPTIONS)
  get_target_property(sources ${target} SOURCES)
  file(RELATIVE_PATH relative ${CMAKE_BINARY_DIR} ${compiled})
  target_compile_options(${target} PRIVATE ${options} "SHELL:-include-pch ${relative}")
  set_property(SOURCE ${sources} APPEND PROPERTY OBJECT_DEPENDS ${compiled})
  add_dependencies(${target} ${name})
endfunction()
