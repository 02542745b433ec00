#pragma once

#include <string>

namespace engine {

// Compiles both shaders and returns the OpenGL id of the new program, which is also made the current one.
// Throws an exception if the source code contains an error.
unsigned CreateShaderProgram(const std::string& vertexShader, const std::string& fragmentShader);

}  // namespace engine
