// Plays sounds and music, which are listed in SoundEngineSettings.
//
//   PlaySound(base::SoundType::Button);  // works everywhere in the running game
//   playback.PlaySound("croco_jump_12", 0.5f, 1, [this] { ShowAward(); });
//
// If an id is unknown, nothing is played and the callback isn't called.
#pragma once

#include <functional>
#include <memory>
#include <set>

#include "base/terms/sound_type.h"
#include "engine/audio/audio.h"
#include "ui/sound/sound_engine_settings.h"

namespace ui {

enum class AudioCategory { Sound = 0, Music = 1 };

// How one playlist replaces another.
enum class SwitchPlaylistsTransitionType { Instant = 0, Crossfade = 1, FadeInFadeOut = 2 };
struct SwitchPlaylists {
  SwitchPlaylistsTransitionType type = SwitchPlaylistsTransitionType::Instant;
  float fadeOutSeconds = 0;
  float fadeInSeconds = 0;
};

class PlaybackController {
 public:
  explicit PlaybackController(engine::Engine& engine);

  // Settings are used until they are removed or destroyed.
  void AddSettings(const SoundEngineSettings& settings);
  void RemoveSettings(const SoundEngineSettings& settings);

  // If `repeatTime` is 0, the sound repeats until it is stopped. With any other value, it plays once.
  void PlaySound(std::string_view id, float firstPlayDelaySeconds = 0, int repeatTime = 1,
                 std::function<void()> onPlaySoundFinished = {});
  void PlaySound(base::SoundType sound) { PlaySound(base::NameOf(sound)); }
  void StopLastSound(std::string_view id);
  void StopAllSounds(std::string_view id);
  void StopAllSounds();
  int GetPlayingSounds(std::string_view id) const;

  // Loops through all clips of the playlist.
  void PlayPlaylist(std::string_view id, const SwitchPlaylists& transition = {});
  void StopCurrentMusicPlaylist();

  // Sounds and music can be muted separately, each for several reasons. They continue silently until all
  // reasons have been removed.
  void AddSoundMuteReason(std::string reason) { AddMuteReason(AudioCategory::Sound, std::move(reason)); }
  void RemoveSoundMuteReason(const std::string& reason) { RemoveMuteReason(AudioCategory::Sound, reason); }
  void AddMusicMuteReason(std::string reason) { AddMuteReason(AudioCategory::Music, std::move(reason)); }
  void RemoveMusicMuteReason(const std::string& reason) { RemoveMuteReason(AudioCategory::Music, reason); }
  bool SoundMute() const { return IsMute(AudioCategory::Sound); }
  bool MusicMute() const { return IsMute(AudioCategory::Music); }
  base::Signal<bool> OnSoundMuteChanged;
  base::Signal<bool> OnMusicMuteChanged;

 private:
  struct Fade {
    float from = 0;
    float to = 0;
    float duration = 0;
    float elapsed = 0;
  };
  struct PlayingSound {
    std::string id;
    AudioCategory category;
    std::unique_ptr<engine::AudioSource> source;
    std::function<void()> onFinished;
    std::uint32_t startFrame;
    std::optional<Fade> fade;
  };
  struct Music {
    MusicPlaylist playlist;
    float fadeInSeconds = 0;
    std::vector<AudioClipModel> queue;  // remaining clips in reverse order
  };

  template <class SoundOrPlaylist>
  const SoundOrPlaylist* FindById(std::vector<SoundOrPlaylist> SoundEngineSettings::*list,
                                  std::string_view id) const;
  PlayingSound* Play(std::string_view id, AudioCategory category, const AudioClipModel& clip, float delay,
                     bool loops, std::function<void()> onFinished);
  void Update();
  std::vector<PlayingSound> RemoveFinishedSounds();
  void UpdateFade(PlayingSound& playing) const;
  bool IsFadedOut(const PlayingSound& playing) const;

  void FadeOutMusic(float seconds);
  void StartPendingMusicIfSilent();
  void RefillMusicQueue();
  void PlayNextClip();
  void StopAll(AudioCategory category);

  void AddMuteReason(AudioCategory category, std::string reason);
  void RemoveMuteReason(AudioCategory category, const std::string& reason);
  bool IsMute(AudioCategory category) const {
    return !_muteReasons[static_cast<std::size_t>(category)].empty();
  }
  void UpdateMute(AudioCategory category);

  engine::Engine& _engine;
  std::vector<base::Ref<const SoundEngineSettings>> _settings;
  std::vector<PlayingSound> _playingSounds;  // oldest first
  std::optional<Music> _music;
  bool _isMusicPending = false;  // the next playlist is waiting for the current one to fade out
  std::array<std::set<std::string>, 2> _muteReasons;
  base::Subscription _frameSubscription;
};

// Plays a sound in the running game. Does nothing without a PlaybackController.
void PlaySound(base::SoundType sound);

}  // namespace ui
