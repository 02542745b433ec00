/*
 * Reads named resources from a stored level pack as bytes, text, JSON or pictures. Each of these
 * reads ends in GetLevelPackParser, which opens the pack's file anew and logs a warning if that
 * fails, so no parser is kept between calls. LoadLevels builds on the text reader: it picks a
 * sequence, parses it and checks it before returning it. Pictures are the only results that are
 * remembered, through weak pointers.
 */
#include "features/seasons/content/level_pack_reader.h"

#include <algorithm>

#include "base/text.h"
#include "core/legacy/pvr_image.h"
#include "engine/draw/decoding.h"
#include "engine/draw/picture.h"
#include "features/seasons/wire/json_forms.h"

namespace seasons {

namespace {
constexpr std::string_view SequenceName = "LiveOpsSequence";
constexpr float SpritePixelsPerUnit = 300;

// Returns null if the PVR texture can't be loaded, but throws std::out_of_range for a type that is
// neither Standard nor ETC.
engine::SharedPicture CreateSprite(engine::Engine& engine, base::Bytes fileBytes, std::string_view name,
                                   VdrTextureType type) {
  if (type == VdrTextureType::Standard) return engine::DecodePicture(engine, std::move(fileBytes), name);
  if (type != VdrTextureType::ETC)
    throw std::out_of_range("textureType: The type of texture obtained is unknown");
  auto texture = core::LoadPvrTexture(engine.GetRenderer(), fileBytes);
  return texture ? std::make_shared<engine::Picture>(std::move(texture)) : nullptr;
}

// Checks the stage numbers, because the screens create objects for every stage up to the highest one.
bool ValidateSequenceData(const LiveOpsSequence& sequence) {
  // Stages count from 0: with three levels, S may be 0, 1 or 2, and a 3 makes the whole sequence
  // invalid.
  const auto hasStage = [&sequence](const LiveOpsSequenceLevel& level) {
    return level.S >= 0 && level.S < std::ssize(sequence.Levels);
  };
  return !sequence.Levels.empty() && !sequence.Rewards.empty() &&
         std::ranges::all_of(sequence.Levels, hasStage);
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
  // A missing pack, a missing resource and an empty resource all give the same empty string, which
  // LoadLevels takes as "not there".
  return std::string(base::AsText(LoadVdrBytes(name, pack).value_or(base::Bytes())));
}

LevelPackCheck LevelPackReader::LoadLevels(PackId pack, int segment) const {
  constexpr int CommonSegment = 0;
  std::string text;
  // Segment 2 tries "LiveOpsSequence_2" first and falls back to "LiveOpsSequence". Segment 0 goes
  // straight to the latter.
  if (segment > CommonSegment) text = LoadVdrString(base::Format("{0}_{1}", SequenceName, segment), pack);
  const bool isSegmentMissing = segment > CommonSegment && text.empty();
  if (text.empty()) text = LoadVdrString(SequenceName, pack);
  if (text.empty()) return {.Error = base::Format("no_segment_{0}_and_{1}", segment, CommonSegment)};
  auto sequence = core::FromJson<LiveOpsSequence>(text);
  if (!sequence) return {.Error = "LiveOpsSequence_parsing"};
  if (!ValidateSequenceData(*sequence)) return {.Error = "LiveOpsSequence"};
  // Reports the group whose levels were really read: if segment 2 had no text of its own, Segment
  // is 0.
  return {.Sequence = std::move(sequence), .Segment = isSegmentMissing ? CommonSegment : segment};
}

engine::SharedPicture LevelPackReader::LoadVdrSprite(std::string_view name, PackId pack,
                                                     VdrTextureType type) {
  // The key contains the pack, because two packs can have pictures of the same name. The reference
  // stays valid while the file is read, since std::map doesn't move its elements.
  std::weak_ptr<engine::Picture>& cached = _sprites[pack.ToString() + "/" + std::string(name)];
  if (engine::SharedPicture existing = cached.lock()) return existing;
  auto file = LoadVdrBytes(name, pack);
  const engine::SharedPicture sprite =
      file ? CreateSprite(_packs.Engine(), *std::move(file), name, type) : nullptr;
  if (sprite) sprite->pixelsPerUnit = SpritePixelsPerUnit;
  // The weak pointer lets the picture go with its last user. After a failed load it is empty, so
  // the next call tries again.
  cached = sprite;
  return sprite;
}

}  // namespace seasons
