// The source code of the shaders. All shader programs are compiled from the same text, with a #define for
// each feature that the program needs.
#pragma once

namespace engine {

// These macros select what the fragment shader does. PICTURE and GLYPHS read a texture. CLIPPED applies
// masks. GREY and OVERLAY change the colours of a picture. ADDITIVE adds the colours to those that are
// already drawn. MULTIPLIES_BY_ALPHA is for textures whose colours aren't multiplied by alpha yet.
extern const char* const VertexShader;
extern const char* const FragmentShader;

}  // namespace engine
