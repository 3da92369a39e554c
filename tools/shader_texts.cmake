# cmake -P shader_texts.cmake INTO.cpp SHADER.glsl...: makes the shaders' texts part of the program.
set(code "#include \"engine/render/shader.h\"\n\nnamespace engine::shaderTexts {\nconst Text kAll[] = {\n")
math(EXPR last "${CMAKE_ARGC} - 1")
foreach(i RANGE 4 ${last})
  get_filename_component(name "${CMAKE_ARGV${i}}" NAME_WE)
  file(READ "${CMAKE_ARGV${i}}" text)
  string(APPEND code "{\"${name}\", R\"glsl(${text})glsl\"},\n")
endforeach()
file(WRITE "${CMAKE_ARGV3}" "${code}{}};\n}  // namespace engine::shaderTexts\n")
