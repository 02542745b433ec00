#include "engine/draw/shader_program.h"

#include <GLES3/gl3.h>

#include <array>
#include <stdexcept>

namespace engine {

namespace {
unsigned CompileShader(GLenum kind, const std::string& text) {
  const unsigned shader = glCreateShader(kind);
  const char* source = text.c_str();
  glShaderSource(shader, 1, &source, nullptr);
  glCompileShader(shader);
  int isCompiled = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &isCompiled);
  if (isCompiled) return shader;
  std::array<char, 1024> reason{};
  glGetShaderInfoLog(shader, reason.size(), nullptr, reason.data());
  throw std::logic_error(std::string("cannot compile a shader: ") + reason.data());
}
}  // namespace

unsigned CreateShaderProgram(const std::string& vertexShader, const std::string& fragmentShader) {
  const unsigned vertexHandle = CompileShader(GL_VERTEX_SHADER, vertexShader);
  const unsigned fragmentHandle = CompileShader(GL_FRAGMENT_SHADER, fragmentShader);
  const unsigned program = glCreateProgram();
  glAttachShader(program, vertexHandle);
  glAttachShader(program, fragmentHandle);
  glLinkProgram(program);
  glDeleteShader(vertexHandle);
  glDeleteShader(fragmentHandle);
  glUseProgram(program);
  return program;
}

}  // namespace engine
