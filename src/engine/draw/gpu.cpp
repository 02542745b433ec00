#include "engine/draw/gpu.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <array>
#include <cstddef>
#include <stdexcept>
#include <string>

#include "base/text.h"
#include "engine/draw/picture.h"
#include "engine/draw/picture_reduction.h"
#include "engine/draw/shaders.h"
#include "engine/text/glyph_pages.h"

namespace engine {

namespace {
constexpr int PictureUnit = 0;
constexpr int GlyphUnit = 1;
constexpr int FirstClipUnit = 2;

struct Attribute {
  int size;
  GLenum type;
  std::size_t offset;
};
constexpr std::array Attributes{Attribute{2, GL_FLOAT, offsetof(GpuVertex, position)},
                                Attribute{2, GL_FLOAT, offsetof(GpuVertex, texturePosition)},
                                Attribute{4, GL_UNSIGNED_BYTE, offsetof(GpuVertex, colour)},
                                Attribute{2, GL_FLOAT, offsetof(GpuVertex, offsetFromCentre)},
                                Attribute{2, GL_FLOAT, offsetof(GpuVertex, halfSize)},
                                Attribute{4, GL_FLOAT, offsetof(GpuVertex, radii)},
                                Attribute{2, GL_FLOAT, offsetof(GpuVertex, outlineWidth)}};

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

using FourFloats = std::array<float, 4>;

// The transforms of clipping rectangles or pictures, in the form that the shaders expect: one row for x and
// one for y. The last element of each row is half the width or height.
struct ClipTransforms {
  std::vector<FourFloats> x;
  std::vector<FourFloats> y;
  int Count() const { return static_cast<int>(x.size()); }
  void Add(const ClipShape& shape) {
    x.push_back({shape.toShape.a, shape.toShape.c, shape.toShape.tx, shape.halfSize.x});
    y.push_back({shape.toShape.b, shape.toShape.d, shape.toShape.ty, shape.halfSize.y});
  }
};

void SetRows(int location, const std::vector<FourFloats>& rows) {
  if (!rows.empty()) glUniform4fv(location, static_cast<int>(rows.size()), rows[0].data());
}

void FlipVertically(Bitmap& bitmap) {
  const std::ptrdiff_t bytesPerRow = std::ptrdiff_t{4} * bitmap.width;
  for (int row = 0; row < bitmap.height / 2; ++row) {
    const auto rowStart = bitmap.rgba.begin() + bytesPerRow * row;
    const auto oppositeRowStart = bitmap.rgba.end() - bytesPerRow * (row + 1);
    std::swap_ranges(rowStart, rowStart + bytesPerRow, oppositeRowStart);
  }
}

unsigned FramebufferOf(const Gpu::Target& target) {
  return target.texture ? target.texture->PrepareFramebuffer() : 0;
}

// Requests all pictures before the first of them is drawn, so that they are decoded at the same time.
void RequestPictures(const Batches& batches) {
  for (const Batch& batch : batches.All()) {
    if (batch.texture) batch.texture->RequestPixels();
    for (const ClipShape& shape : batches.GetClipping()[batch.area].shapes)
      if (shape.picture) shape.picture->GetTexture().RequestPixels();
  }
}

struct ChosenTexture {
  unsigned handle;  // 0 if there is no texture yet
  bool isComplete;
};

ChosenTexture ChooseTexture(const Batches& batches, const Batch& batch,
                            Gpu::UnfinishedPictures unfinishedPictures) {
  Texture& texture = *batch.texture;
  const bool isReduced = texture.Reduction() > 1;
  if (unfinishedPictures == Gpu::UnfinishedPictures::WaitFor) {
    if (isReduced) texture.LimitReduction(ChooseTextureReduction(batches, batch));
    return {.handle = texture.UploadAndGetHandle(), .isComplete = true};
  }
  if (isReduced && texture.IsReadyInTime()) {
    // LimitReduction may start to decode the picture at a higher resolution. Upload the current pixels first,
    // because they are shown until then.
    texture.UploadAndGetHandle();
    texture.LimitReduction(ChooseTextureReduction(batches, batch));
  }
  const bool mustShowOldPixels = !texture.IsReadyInTime();
  if (mustShowOldPixels) return {.handle = texture.CurrentHandle(), .isComplete = false};
  return {.handle = texture.UploadAndGetHandle(), .isComplete = true};
}
}  // namespace

struct Gpu::Program {
  Batch::Kind kind = Batch::Kind::Shape;
  Material::Shader shader = Material::Shader::Picture;
  bool isClipped = false;
  bool isClippedByPictures = false;
  bool multipliesByAlpha = false;
  unsigned handle = 0;

  // The locations of the uniform variables.
  struct {
    int toView, clipCount, clipX, clipY, clipEdge, clipPictureCount, clipPictureX, clipPictureY,
        clipPicturePart, clipPictureInverted, colour1, colour2;
  } uniforms{};

  bool HasSameFeatures(const Program& other) const {
    return kind == other.kind && shader == other.shader && isClipped == other.isClipped &&
           isClippedByPictures == other.isClippedByPictures && multipliesByAlpha == other.multipliesByAlpha;
  }
  std::string MakeDefinitions() const;
  void LinkProgram();
};

std::string Gpu::Program::MakeDefinitions() const {
  std::string definitions = "#version 300 es\n";
  const auto define = [&](const char* name, const std::string& value = "") {
    definitions.append("#define ").append(name).append(" ").append(value).append("\n");
  };
  define("MAX_CLIP_SHAPES", std::to_string(Clipping::MaxShapes));
  define("PAGE_TEXELS", std::to_string(GlyphPages::Size) + ".0");
  define("DISTANCE_FIELD_MIDDLE", base::ToText(DistanceFieldMiddle / 255.0f));
  define("DISTANCE_FIELD_TEXELS", base::ToText(255.0f * DistanceFieldSpread / DistanceFieldSteps));
  if (kind == Batch::Kind::Picture || kind == Batch::Kind::ShapedPicture) define("PICTURE");
  if (kind == Batch::Kind::Picture || kind == Batch::Kind::Plain) define("WITHOUT_SHAPE");
  if (kind == Batch::Kind::Glyphs) define("GLYPHS");
  if (shader == Material::Shader::Grey) define("GREY");
  if (shader == Material::Shader::Overlay) define("OVERLAY");
  if (shader == Material::Shader::Additive) define("ADDITIVE");
  if (isClipped) define("CLIPPED");
  if (isClippedByPictures) define("CLIPPED_BY_PICTURES");
  if (multipliesByAlpha) define("MULTIPLIES_BY_ALPHA");
  return definitions;
}

void Gpu::Program::LinkProgram() {
  const unsigned vertexShader = CompileShader(GL_VERTEX_SHADER, MakeDefinitions() + VertexShader);
  const unsigned fragmentShader = CompileShader(GL_FRAGMENT_SHADER, MakeDefinitions() + FragmentShader);
  handle = glCreateProgram();
  glAttachShader(handle, vertexShader);
  glAttachShader(handle, fragmentShader);
  glLinkProgram(handle);
  glDeleteShader(vertexShader);
  glDeleteShader(fragmentShader);
  glUseProgram(handle);
  const auto findUniform = [&](const char* name) { return glGetUniformLocation(handle, name); };
  glUniform1i(findUniform("picture"), PictureUnit);
  glUniform1i(findUniform("glyphs"), GlyphUnit);
  glUniform1i(findUniform("clipPicture0"), FirstClipUnit);
  glUniform1i(findUniform("clipPicture1"), FirstClipUnit + 1);
  uniforms = {.toView = findUniform("toView"),
              .clipCount = findUniform("clipCount"),
              .clipX = findUniform("clipX"),
              .clipY = findUniform("clipY"),
              .clipEdge = findUniform("clipEdge"),
              .clipPictureCount = findUniform("clipPictureCount"),
              .clipPictureX = findUniform("clipPictureX"),
              .clipPictureY = findUniform("clipPictureY"),
              .clipPicturePart = findUniform("clipPicturePart"),
              .clipPictureInverted = findUniform("clipPictureInverted"),
              .colour1 = findUniform("colour1"),
              .colour2 = findUniform("colour2")};
}

Gpu::Gpu(std::shared_ptr<UnusedTextures> unusedTextures) : _unusedTextures(std::move(unusedTextures)) {
  glGenVertexArrays(1, &_vertexArray);
  glBindVertexArray(_vertexArray);
  glGenBuffers(1, &_vertexBuffer);
  glGenBuffers(1, &_indexBuffer);
  glBindBuffer(GL_ARRAY_BUFFER, _vertexBuffer);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, _indexBuffer);
  for (unsigned i = 0; i < Attributes.size(); ++i) {
    const Attribute& attribute = Attributes[i];
    glEnableVertexAttribArray(i);
    const bool isNormalised = attribute.type == GL_UNSIGNED_BYTE;
    glVertexAttribPointer(i, attribute.size, attribute.type, isNormalised, sizeof(GpuVertex),
                          reinterpret_cast<const void*>(attribute.offset));
  }
  glEnable(GL_BLEND);
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
}

// The window's destructor also destroys the drawing context, and with it all OpenGL objects.
Gpu::~Gpu() = default;

const Gpu::Program& Gpu::GetProgram(const Batch& batch, const ClipArea& area) {
  const Program requiredProgram{
      .kind = batch.kind,
      .shader = batch.material ? batch.material->GetShader() : Material::Shader::Picture,
      .isClipped = !area.shapes.empty(),
      .isClippedByPictures = std::ranges::any_of(area.shapes, &ClipShape::picture),
      .multipliesByAlpha = batch.texture && !batch.texture->IsPremultiplied()};
  for (const auto& program : _programs)
    if (program->HasSameFeatures(requiredProgram)) return *program;
  Program& newProgram = *_programs.emplace_back(std::make_unique<Program>(requiredProgram));
  newProgram.LinkProgram();
  return newProgram;
}

void Gpu::DeleteUnusedTextures() {
  auto& [textures, framebuffers] = *_unusedTextures;
  if (textures.empty() && framebuffers.empty()) return;
  // Wait for the previous drawing. Otherwise, a software renderer may keep the textures in memory long after
  // they were deleted, because drawings that still wait in its queue use them.
  glFinish();
  glDeleteTextures(static_cast<int>(textures.size()), textures.data());
  glDeleteFramebuffers(static_cast<int>(framebuffers.size()), framebuffers.data());
  textures.clear();
  framebuffers.clear();
}

void Gpu::BeginDrawing(const Target& target, std::optional<Colour> background) {
  DeleteUnusedTextures();

  int previousFramebuffer = 0;
  glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &previousFramebuffer);
  const unsigned framebuffer = FramebufferOf(target);
  // When the target changes, wait until the previous drawing is finished. A software renderer could otherwise
  // begin this drawing at the same time. It would then keep the textures of this drawing in memory long after
  // they were deleted.
  if (framebuffer != static_cast<unsigned>(previousFramebuffer)) glFinish();
  glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
  const auto x = static_cast<int>(target.area.x);
  const auto y = static_cast<int>(target.area.y);
  const auto width = static_cast<int>(target.area.width);
  const auto height = static_cast<int>(target.area.height);
  glViewport(x, y, width, height);
  if (background) {
    // Also clear the bars beside the device's screen, so that they have the same colour.
    const auto [r, g, b, a] = *background;
    glDisable(GL_SCISSOR_TEST);
    glClearColor(r * a, g * a, b * a, a);
    glClear(GL_COLOR_BUFFER_BIT);
  }
  glEnable(GL_SCISSOR_TEST);
  glScissor(x, y, width, height);
}

void Gpu::UploadVertices(const Batches& batches) {
  glBindVertexArray(_vertexArray);
  glBindBuffer(GL_ARRAY_BUFFER, _vertexBuffer);
  glBufferData(GL_ARRAY_BUFFER, static_cast<std::ptrdiff_t>(batches.Vertices().size_bytes()),
               batches.Vertices().data(), GL_STREAM_DRAW);
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<std::ptrdiff_t>(batches.Indices().size_bytes()),
               batches.Indices().data(), GL_STREAM_DRAW);
}

void Gpu::CreateGlyphTexture(int layers) {
  _glyphTextureLayers = layers;
  glDeleteTextures(1, &_glyphTexture);
  glGenTextures(1, &_glyphTexture);
  glBindTexture(GL_TEXTURE_2D_ARRAY, _glyphTexture);
  glTexStorage3D(GL_TEXTURE_2D_ARRAY, 1, GL_R8, GlyphPages::Size, GlyphPages::Size, layers);
  for (const GLenum axis : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
    glTexParameteri(GL_TEXTURE_2D_ARRAY, axis, GL_CLAMP_TO_EDGE);
  for (const GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
    glTexParameteri(GL_TEXTURE_2D_ARRAY, filter, GL_LINEAR);
}

void Gpu::UploadGlyphs(GlyphPages& glyphs) {
  glActiveTexture(GL_TEXTURE0 + GlyphUnit);
  if (glyphs.Count() > _glyphTextureLayers) {
    // The number of layers in an array texture is fixed, so create a larger texture.
    CreateGlyphTexture(std::max(glyphs.Count(), _glyphTextureLayers * 2));
    glyphs.MarkAllChanged();
  }
  glBindTexture(GL_TEXTURE_2D_ARRAY, _glyphTexture);
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  for (int page = 0; page < glyphs.Count(); ++page) {
    const GlyphPages::Rows rows = glyphs.TakeChangedRows(page);
    const int rowCount = rows.end - rows.first;
    if (rowCount == 0) continue;
    const std::uint8_t* firstTexel = glyphs.Texels(page).data() + rows.first * GlyphPages::Size;
    glTexSubImage3D(GL_TEXTURE_2D_ARRAY, 0, 0, rows.first, page, GlyphPages::Size, rowCount, 1, GL_RED,
                    GL_UNSIGNED_BYTE, firstTexel);
  }
}

void Gpu::SetClipRects(const Program& program, const ClipArea& area) {
  ClipTransforms transforms;
  std::vector<std::array<float, 3>> edges;
  for (const ClipShape& shape : area.shapes) {
    if (shape.picture) continue;
    transforms.Add(shape);
    edges.push_back({shape.radius, shape.edgeWidth, shape.isInverted ? 1.0f : 0.0f});
  }
  glUniform1i(program.uniforms.clipCount, transforms.Count());
  SetRows(program.uniforms.clipX, transforms.x);
  SetRows(program.uniforms.clipY, transforms.y);
  if (!edges.empty()) glUniform3fv(program.uniforms.clipEdge, transforms.Count(), edges[0].data());
}

void Gpu::SetClipPictures(const Program& program, const ClipArea& area) {
  ClipTransforms transforms;
  std::vector<FourFloats> regions;
  std::vector<float> areInverted;
  for (const ClipShape& shape : area.shapes) {
    if (!shape.picture || regions.size() == Clipping::MaxPictures) continue;
    glActiveTexture(static_cast<GLenum>(GL_TEXTURE0 + FirstClipUnit + transforms.Count()));
    Texture& texture = shape.picture->GetTexture();
    texture.LimitReduction(1);
    glBindTexture(GL_TEXTURE_2D, texture.UploadAndGetHandle());
    texture.UseMipmaps(true);
    transforms.Add(shape);
    const base::Rect region = shape.picture->TextureRegion();
    regions.push_back({region.x, region.y, region.width, region.height});
    areInverted.push_back(shape.isInverted ? 1.0f : 0.0f);
  }
  glUniform1i(program.uniforms.clipPictureCount, transforms.Count());
  SetRows(program.uniforms.clipPictureX, transforms.x);
  SetRows(program.uniforms.clipPictureY, transforms.y);
  SetRows(program.uniforms.clipPicturePart, regions);
  if (!areInverted.empty())
    glUniform1fv(program.uniforms.clipPictureInverted, transforms.Count(), areInverted.data());
}

void Gpu::SetColours(const Program& program, const Material& material) {
  const auto setColour = [](int location, Colour colour) {
    glUniform4f(location, colour.r, colour.g, colour.b, colour.a);
  };
  const bool isGrey = material.GetShader() == Material::Shader::Grey;
  const Colour greySettings{material.Get("white", 0), 0, 0, material.Get("amount", 1)};
  setColour(program.uniforms.colour1, isGrey ? greySettings : material.GetColour("_Color1", Colour::Clear()));
  setColour(program.uniforms.colour2, material.GetColour("_Color2", Colour::Clear()));
}

bool Gpu::Draw(const Batches& batches, const Target& target, std::optional<Colour> background,
               GlyphPages& glyphs, UnfinishedPictures unfinishedPictures) {
  BeginDrawing(target, background);
  RequestPictures(batches);
  if (glyphs.Count() > 0) UploadGlyphs(glyphs);
  UploadVertices(batches);
  // The first row of a texture is the top of the picture, but the first row of the window is its bottom.
  const base::Vec2 scale{2 / target.area.width, (target.texture ? -2 : 2) / target.area.height};
  bool areAllPicturesShown = true;
  for (const Batch& batch : batches.All()) {
    glActiveTexture(GL_TEXTURE0 + PictureUnit);
    if (batch.texture) {
      const auto [handle, isComplete] = ChooseTexture(batches, batch, unfinishedPictures);
      areAllPicturesShown &= isComplete;
      if (!handle) continue;
      glBindTexture(GL_TEXTURE_2D, handle);
      batch.texture->UseMipmaps(NeedsMipmaps(batches, batch));
    }
    const ClipArea& area = batches.GetClipping()[batch.area];
    const Program& program = GetProgram(batch, area);
    glUseProgram(program.handle);
    glUniform4f(program.uniforms.toView, scale.x, scale.y, -1, target.texture ? 1.0f : -1.0f);
    if (program.isClipped) {
      SetClipRects(program, area);
      if (program.isClippedByPictures) SetClipPictures(program, area);
    }
    if (batch.material) SetColours(program, *batch.material);
    if (batch.isOpaque)
      glDisable(GL_BLEND);
    else
      glEnable(GL_BLEND);
    const base::Vec2 size = area.upperRight - area.lowerLeft;
    const float bottom = target.texture ? target.area.height - area.upperRight.y : area.lowerLeft.y;
    glScissor(static_cast<int>(target.area.x + area.lowerLeft.x), static_cast<int>(target.area.y + bottom),
              static_cast<int>(size.x), static_cast<int>(size.y));
    glDrawElements(GL_TRIANGLES, static_cast<int>(batch.indexCount), GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(static_cast<std::uintptr_t>(batch.firstIndex) * 4));
  }
  return areAllPicturesShown;
}

Bitmap Gpu::Read(const Target& target) const {
  Bitmap bitmap{static_cast<int>(target.area.width), static_cast<int>(target.area.height), {}};
  bitmap.rgba.resize(std::size_t{4} * bitmap.width * bitmap.height);
  glBindFramebuffer(GL_FRAMEBUFFER, FramebufferOf(target));
  glPixelStorei(GL_PACK_ALIGNMENT, 4);
  glReadPixels(static_cast<int>(target.area.x), static_cast<int>(target.area.y), bitmap.width, bitmap.height,
               GL_RGBA, GL_UNSIGNED_BYTE, bitmap.rgba.data());
  const bool isWindow = !target.texture;
  if (isWindow) FlipVertically(bitmap);  // its first row is the bottom
  return bitmap;
}

void Gpu::Copy(const Target& target, base::Vec2 lowerLeft, Texture& texture) const {
  const unsigned sourceFramebuffer = FramebufferOf(target);
  const unsigned targetFramebuffer = texture.PrepareFramebuffer();
  glBindFramebuffer(GL_READ_FRAMEBUFFER, sourceFramebuffer);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, targetFramebuffer);
  glDisable(GL_SCISSOR_TEST);
  const int width = texture.Width();
  const int height = texture.Height();
  // The window stores its rows in the opposite order to a texture.
  const bool isWindow = !target.texture;
  const float rowOffset = isWindow ? lowerLeft.y : target.area.height - lowerLeft.y - height;
  const auto sourceX = static_cast<int>(target.area.x + lowerLeft.x);
  const auto sourceY = static_cast<int>(target.area.y + rowOffset);
  const int firstRow = isWindow ? height : 0;
  const int lastRow = isWindow ? 0 : height;
  glBlitFramebuffer(sourceX, sourceY, sourceX + width, sourceY + height, 0, firstRow, width, lastRow,
                    GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

}  // namespace engine
