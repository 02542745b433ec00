// The source code of the shaders. All shader programs are compiled from the same text, with a #define for
// each feature that the program needs.
#pragma once

namespace engine {

// PICTURE and GLYPHS read a texture. CLIPPED applies masks. GREY and OVERLAY change the colours of a picture,
// and ADDITIVE adds them to the colours below. MULTIPLIES_BY_ALPHA is for textures whose colours aren't
// multiplied by alpha yet.
extern const char* const VertexShader;
extern const char* const FragmentShader;

}  // namespace engine
