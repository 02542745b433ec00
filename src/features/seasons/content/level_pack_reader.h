// Reads single resources of level packs, such as the list of levels, without loading the whole pack.
#pragma once

#include <map>

#include "base/vdr/vdr_package_parser.h"
#include "core/json/json.h"
#include "engine/draw/shared_picture.h"
#include "features/seasons/content/pack_store.h"
#include "features/seasons/wire/stage_based_progress.h"

namespace seasons {

enum class VdrTextureType { Standard = 0, ETC = 1 };  // Standard: an image file, ETC: a PVR file

struct LevelPackCheck {
  std::optional<LiveOpsSequence> Sequence;  // std::nullopt if the pack is invalid
  std::string Error;
  int Segment = 0;  // the skill group that the levels are made for
};

class LevelPackReader {
 public:
  explicit LevelPackReader(const LiveOpsPackStore& packs) : _packs(packs) {}

  std::optional<base::VDRPackageParser> GetLevelPackParser(PackId pack) const;
  std::optional<base::Bytes> LoadVdrBytes(std::string_view name, PackId pack) const;
  std::string LoadVdrString(std::string_view name, PackId pack) const;  // empty if it is missing
  template <class T>
  std::optional<T> LoadFromLevelPack(PackId pack, std::string_view name) const {
    return core::FromJson<T>(LoadVdrString(name, pack));
  }
  // Reads and checks the levels for the skill group `segment`, or the common ones if it has none of its own.
  LevelPackCheck LoadLevels(PackId pack, int segment) const;

  // While a picture is in use, each call returns the same object.
  engine::SharedPicture LoadVdrSprite(std::string_view name, PackId pack,
                                      VdrTextureType type = VdrTextureType::Standard);
  engine::SharedPicture LoadLevelPreviewVdrSprite(const std::string& levelId, PackId pack) {
    return LoadVdrSprite("Preview/" + levelId, pack);
  }
  void UnloadResources() { _sprites.clear(); }

 private:
  const LiveOpsPackStore& _packs;
  std::map<std::string, std::weak_ptr<engine::Picture>> _sprites;
};

}  // namespace seasons
