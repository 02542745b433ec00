#include "engine/draw/target_blur.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <cmath>

#include "engine/draw/shader_program.h"
#include "engine/draw/shaders.h"

namespace engine {

namespace {
// The standard deviation of the blur, as a fraction of the longer side of the target.
constexpr float BlurRadius = 0.013f;
// The copy is halved until its longer side has at most this many pixels. BlurFragmentShader reads enough
// pixels for this size.
constexpr float MaxLongerSide = 360;

float LongerSide(base::Vec2 size) {
  return std::max(size.x, size.y);
}

base::Vec2 SizeOf(const Texture& texture) {
  return {static_cast<float>(texture.Width()), static_cast<float>(texture.Height())};
}
}  // namespace

TargetBlur::TargetBlur(std::weak_ptr<UnusedTextures> unusedTextures)
    : _unusedTextures(std::move(unusedTextures)),
      _program(CreateShaderProgram(BlurVertexShader, BlurFragmentShader)),
      _stepLocation(glGetUniformLocation(_program, "step")),
      _radiusLocation(glGetUniformLocation(_program, "radius")) {
  constexpr int PictureUnit = 0;
  glUniform1i(glGetUniformLocation(_program, "picture"), PictureUnit);
}

Texture& TargetBlur::PrepareTexture(std::size_t index, base::Vec2 size) {
  if (_textures.size() <= index) _textures.resize(index + 1);
  std::unique_ptr<Texture>& texture = _textures[index];
  if (!texture || SizeOf(*texture) != size)
    texture = std::make_unique<Texture>(_unusedTextures, static_cast<int>(size.x), static_cast<int>(size.y),
                                        Texture::Filter::Smooth);
  return *texture;
}

unsigned TargetBlur::Copy(const Gpu& gpu, const Gpu::Target& target) {
  Gpu::Target source = target;
  std::size_t index = 0;
  do {
    const base::Vec2 size = source.area.Size();
    const base::Vec2 halfSize{std::max(1.0f, std::floor(size.x / 2)), std::max(1.0f, std::floor(size.y / 2))};
    Texture& half = PrepareTexture(index++, halfSize);
    gpu.Copy(source, {0, 0, size.x, size.y}, half);
    source = {.texture = &half, .area = {0, 0, halfSize.x, halfSize.y}, .fullSize = halfSize};
  } while (LongerSide(source.fullSize) > MaxLongerSide);

  Texture& copy = *source.texture;
  Texture& halfBlurredCopy = PrepareTexture(index, source.fullSize);
  glUseProgram(_program);
  glUniform1f(_radiusLocation, BlurRadius * LongerSide(source.fullSize));
  glViewport(0, 0, copy.Width(), copy.Height());
  glActiveTexture(GL_TEXTURE0);
  glDisable(GL_BLEND);
  BlurAlong({1, 0}, copy, halfBlurredCopy);
  BlurAlong({0, 1}, halfBlurredCopy, copy);
  glEnable(GL_BLEND);
  return copy.CurrentHandle();
}

void TargetBlur::BlurAlong(base::Vec2 axis, Texture& from, Texture& to) const {
  glBindFramebuffer(GL_FRAMEBUFFER, to.PrepareFramebuffer());
  glBindTexture(GL_TEXTURE_2D, from.CurrentHandle());
  const base::Vec2 step = axis / SizeOf(from);
  glUniform2f(_stepLocation, step.x, step.y);
  glDrawArrays(GL_TRIANGLES, 0, 3);
}

}  // namespace engine
