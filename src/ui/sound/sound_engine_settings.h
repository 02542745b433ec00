// Lists sounds and playlists with their ids. Modules can add their own while the game is running.
//
//   <SoundEngineSettings priority="127">
//     <sound id="Button" maxCountSameTime="2">
//       <clip sound="sounds/Button" minPitch="0.9" maxPitch="1.1"/>
//     </sound>
//     <playlist id="menu" shuffle="true"><clip sound="sounds/calm"/></playlist>
//   </SoundEngineSettings>
#pragma once

#include <string>
#include <vector>

#include "engine/audio/sound.h"
#include "engine/scene/fields.h"

namespace ui {

struct AudioClipModel {
  engine::Asset<engine::Sound> AudioClip;
  float MinPitch = 1;  // each time, the pitch is a random value from MinPitch to MaxPitch
  float MaxPitch = 1;
  float VolumeFactor = 1;
  void Describe(engine::Fields& fields);
};

struct SoundModel {
  std::string Id;
  int MaxCountSameTime = 0;                     // 0 means unlimited
  std::vector<AudioClipModel> AudioClipModels;  // one of these is chosen at random each time
  void Describe(engine::Fields& fields);
};

struct MusicPlaylist {
  std::string Id;
  bool ShuffleClips = false;
  std::vector<AudioClipModel> AudioClipModels;
  void Describe(engine::Fields& fields);
};

struct SoundEngineSettings : base::Tracked {
  static constexpr std::string_view RecordName = "SoundEngineSettings";
  std::vector<SoundModel> SoundsModels;
  std::vector<MusicPlaylist> Playlists;
  int Priority = 127;  // if several settings contain an id, the highest priority wins
  void Describe(engine::Fields& fields);
};

}  // namespace ui
