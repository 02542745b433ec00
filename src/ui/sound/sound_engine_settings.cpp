#include "ui/sound/sound_engine_settings.h"

namespace ui {

void AudioClipModel::Describe(engine::Fields& fields) {
  fields("sound", AudioClip);
  fields("minPitch", MinPitch);
  fields("maxPitch", MaxPitch);
  fields("volume", VolumeFactor);
}

void SoundModel::Describe(engine::Fields& fields) {
  fields("id", Id);
  fields("maxCountSameTime", MaxCountSameTime);
  fields("clip", AudioClipModels);
}

void MusicPlaylist::Describe(engine::Fields& fields) {
  fields("id", Id);
  fields("shuffle", ShuffleClips);
  fields("clip", AudioClipModels);
}

void SoundEngineSettings::Describe(engine::Fields& fields) {
  fields("sound", SoundsModels);
  fields("playlist", Playlists);
  fields("priority", Priority);
}

}  // namespace ui
