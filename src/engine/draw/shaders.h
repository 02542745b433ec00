// The programs of the renderer. One text for all; what a program needs of it is switched on by names.
#pragma once

namespace engine {

// PICTURE or GLYPHS reads a texture; CLIPPED measures masks; GREY, OVERLAY change a picture's colours;
// MULTIPLIES is for a texture whose colours are not yet multiplied by their opacity.
extern const char* const VertexShader;
extern const char* const FragmentShader;

}  // namespace engine
