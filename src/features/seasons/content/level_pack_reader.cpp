#include "features/seasons/content/level_pack_reader.h"

#include "base/text.h"
#include "core/legacy/pvr_image.h"
#include "engine/draw/decoding.h"
#include "engine/draw/picture.h"

namespace seasons {

namespace {
constexpr std::string_view SequenceName = "LiveOpsSequence";
constexpr float SpritePixelsPerUnit = 300;

engine::SharedPicture CreateSprite(engine::Engine& engine, base::Bytes fileBytes, std::string_view name,
                                   VdrTextureType type) {
  if (type == VdrTextureType::Standard) return engine::DecodePicture(engine, std::move(fileBytes), name);
  if (type != VdrTextureType::ETC)
    throw std::out_of_range("textureType: The type of texture obtained is unknown");
  auto texture = core::LoadPvrTexture(engine.GetRenderer(), fileBytes);
  return texture ? std::make_shared<engine::Picture>(std::move(texture)) : nullptr;
}
}  // namespace

std::optional<base::VDRPackageParser> LevelPackReader::GetLevelPackParser(PackId pack) const {
  const base::Path file = _packs.GetResourceFile(pack);
  if (!base::FileExists(file)) {
    base::LogWarning("[VDRResourceManager]", "File not exists: " + file.string());
    return std::nullopt;
  }
  base::VDRPackageParser parser;
  if (!parser.Initialize(file)) {
    base::LogWarning("[VDRResourceManager]", "Cant create parser for path: " + file.string());
    return std::nullopt;
  }
  return parser;
}

std::optional<base::Bytes> LevelPackReader::LoadVdrBytes(std::string_view name, PackId pack) const {
  const auto parser = GetLevelPackParser(pack);
  return parser ? parser->ResourceBytes(name) : std::nullopt;
}

std::string LevelPackReader::LoadVdrString(std::string_view name, PackId pack) const {
  return std::string(base::AsText(LoadVdrBytes(name, pack).value_or(base::Bytes())));
}

std::optional<LevelPackReader::SequenceText> LevelPackReader::LoadLevelSequenceText(PackId pack,
                                                                                    int segment) const {
  constexpr int CommonSegment = 0;
  if (segment > CommonSegment) {
    std::string segmentText = LoadVdrString(base::Format("{0}_{1}", SequenceName, segment), pack);
    if (!segmentText.empty()) return SequenceText{std::move(segmentText), segment};
    segment = CommonSegment;
  }
  std::string commonText = LoadVdrString(SequenceName, pack);
  if (commonText.empty()) return std::nullopt;
  return SequenceText{std::move(commonText), segment};
}

engine::SharedPicture LevelPackReader::LoadVdrSprite(std::string_view name, PackId pack,
                                                     VdrTextureType type) {
  std::weak_ptr<engine::Picture>& cached = _sprites[pack.ToString() + "/" + std::string(name)];
  if (engine::SharedPicture existing = cached.lock()) return existing;
  auto file = LoadVdrBytes(name, pack);
  const engine::SharedPicture sprite =
      file ? CreateSprite(_packs.Engine(), *std::move(file), name, type) : nullptr;
  if (sprite) sprite->pixelsPerUnit = SpritePixelsPerUnit;
  cached = sprite;
  return sprite;
}

}  // namespace seasons
