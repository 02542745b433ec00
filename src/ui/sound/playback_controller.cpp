#include "ui/sound/playback_controller.h"

#include <algorithm>

#include "base/scope.h"
#include "core/services/project_context.h"
#include "engine/content/assets.h"
#include "engine/engine.h"

namespace ui {

namespace {
// Shuffles the list so that no element keeps its position.
void ShuffleAll(std::vector<AudioClipModel>& list, base::Random& random) {
  for (int i = static_cast<int>(list.size()) - 1; i > 0; --i)
    std::swap(list[static_cast<std::size_t>(i)], list[static_cast<std::size_t>(random.Range(0, i))]);
}
}  // namespace

PlaybackController::PlaybackController(engine::Engine& engine)
    : _engine(engine),
      _frameSubscription(engine.FrameEnding.Subscribe(base::CatchExceptions([this] { Update(); }))) {}

void PlaybackController::AddSettings(const SoundEngineSettings& settings) {
  RemoveSettings(settings);
  _settings.emplace_back(settings);
}

void PlaybackController::RemoveSettings(const SoundEngineSettings& settings) {
  std::erase(_settings, &settings);
}

template <class SoundOrPlaylist>
const SoundOrPlaylist* PlaybackController::FindById(std::vector<SoundOrPlaylist> SoundEngineSettings::*list,
                                                    std::string_view id) const {
  const SoundOrPlaylist* found = nullptr;
  int foundPriority = 0;
  for (const auto& settings : _settings) {
    if (!settings) continue;
    const bool isOverridden = found && settings->Priority < foundPriority;
    if (isOverridden) continue;
    for (const SoundOrPlaylist& candidate : (*settings).*list) {
      if (candidate.Id != id) continue;
      found = &candidate;
      foundPriority = settings->Priority;
    }
  }
  return found;
}

// --- sounds

void PlaybackController::PlaySound(std::string_view id, float firstPlayDelaySeconds, int repeatTime,
                                   std::function<void()> onPlaySoundFinished) {
  const SoundModel* model = FindById(&SoundEngineSettings::SoundsModels, id);
  if (!model || model->AudioClipModels.empty()) return;
  if (model->MaxCountSameTime > 0 && GetPlayingSounds(id) >= model->MaxCountSameTime) return;
  const int clip = _engine.GetRuntime().random.Range(0, static_cast<int>(model->AudioClipModels.size()));
  Play(id, AudioCategory::Sound, model->AudioClipModels[static_cast<std::size_t>(clip)],
       firstPlayDelaySeconds, repeatTime == 0, std::move(onPlaySoundFinished));
}

PlaybackController::PlayingSound* PlaybackController::Play(std::string_view id, AudioCategory category,
                                                           const AudioClipModel& clip, float delay,
                                                           bool loops, std::function<void()> onFinished) {
  engine::Sound* sound = clip.AudioClip.Get();
  if (!sound) return nullptr;
  auto source = _engine.GetAudio().MakeSource();
  source->SetSound(sound);
  source->SetLoop(loops);
  const bool hasRandomPitch = clip.MinPitch < clip.MaxPitch;
  source->SetSpeed(hasRandomPitch ? _engine.GetRuntime().random.Range(clip.MinPitch, clip.MaxPitch)
                                  : clip.MinPitch);
  source->SetVolume(clip.VolumeFactor);
  source->SetMute(IsMute(category));
  source->Play(delay);
  return &_playingSounds.emplace_back(PlayingSound{.id = std::string(id),
                                                   .category = category,
                                                   .source = std::move(source),
                                                   .onFinished = std::move(onFinished),
                                                   .startFrame = _engine.FrameNumber(),
                                                   .fade = std::nullopt});
}

void PlaybackController::StopLastSound(std::string_view id) {
  const auto lastSound = std::find_if(_playingSounds.rbegin(), _playingSounds.rend(),
                                      [id](const PlayingSound& playing) { return playing.id == id; });
  if (lastSound != _playingSounds.rend()) _playingSounds.erase(std::next(lastSound).base());
}

void PlaybackController::StopAllSounds(std::string_view id) {
  std::erase_if(_playingSounds, [id](const PlayingSound& playing) { return playing.id == id; });
}

void PlaybackController::StopAllSounds() {
  StopAll(AudioCategory::Sound);
}

void PlaybackController::StopAll(AudioCategory category) {
  std::erase_if(_playingSounds,
                [category](const PlayingSound& playing) { return playing.category == category; });
}

// Counts the playing sounds with this id. A sound that was started in the current frame counts even if it is
// already over. Otherwise, a tap could play its click sound twice if the frame takes long.
int PlaybackController::GetPlayingSounds(std::string_view id) const {
  return static_cast<int>(std::ranges::count_if(_playingSounds, [&](const PlayingSound& playing) {
    return playing.id == id && (playing.startFrame == _engine.FrameNumber() || playing.source->IsPlaying());
  }));
}

// --- called once per frame

void PlaybackController::Update() {
  for (PlayingSound& playing : _playingSounds) UpdateFade(playing);
  // Remove all finished sounds first, because the callbacks may start or stop other sounds.
  for (const PlayingSound& finishedSound : RemoveFinishedSounds())
    if (finishedSound.onFinished)
      engine::RunSafely("PlaybackController.OnFinished", finishedSound.onFinished);
  if (_isMusicPending) StartPendingMusicIfSilent();
}

std::vector<PlaybackController::PlayingSound> PlaybackController::RemoveFinishedSounds() {
  const auto isStillPlaying = [this](const PlayingSound& playing) {
    return playing.source->IsPlaying() && !IsFadedOut(playing);
  };
  const auto finished = std::ranges::stable_partition(_playingSounds, isStillPlaying);
  std::vector<PlayingSound> finishedSounds(std::make_move_iterator(finished.begin()),
                                           std::make_move_iterator(finished.end()));
  _playingSounds.erase(finished.begin(), finished.end());
  return finishedSounds;
}

void PlaybackController::UpdateFade(PlayingSound& playing) const {
  if (!playing.fade) return;
  Fade& fade = *playing.fade;
  const float progress = fade.elapsed < fade.duration ? fade.elapsed / fade.duration : 1;
  playing.source->SetVolume(base::Lerp(fade.from, fade.to, progress));
  if (progress < 1) {
    fade.elapsed += _engine.DeltaTime();
    return;
  }
  const bool willSoundBeRemoved = IsFadedOut(playing);  // RemoveFinishedSounds() still needs the fade
  if (!willSoundBeRemoved) playing.fade.reset();
}

bool PlaybackController::IsFadedOut(const PlayingSound& playing) const {
  return playing.fade && playing.fade->to == 0 && playing.fade->elapsed >= playing.fade->duration;
}

// --- music

void PlaybackController::PlayPlaylist(std::string_view id, const SwitchPlaylists& transition) {
  const MusicPlaylist* playlist = FindById(&SoundEngineSettings::Playlists, id);
  if (!playlist) return;
  if (transition.type == SwitchPlaylistsTransitionType::Instant)
    StopAll(AudioCategory::Music);
  else
    FadeOutMusic(transition.fadeOutSeconds);
  _music = Music{.playlist = *playlist, .fadeInSeconds = transition.fadeInSeconds, .queue = {}};
  _isMusicPending = transition.type == SwitchPlaylistsTransitionType::FadeInFadeOut;
  if (_isMusicPending)
    StartPendingMusicIfSilent();
  else
    PlayNextClip();
}

void PlaybackController::FadeOutMusic(float seconds) {
  for (PlayingSound& playing : _playingSounds) {
    const bool isFadingOut = playing.fade && playing.fade->to == 0;
    if (playing.category != AudioCategory::Music || isFadingOut) continue;
    playing.fade = Fade{.from = playing.source->Volume(), .to = 0, .duration = seconds};
    playing.onFinished = nullptr;
  }
}

void PlaybackController::StopCurrentMusicPlaylist() {
  StopAll(AudioCategory::Music);
  _music.reset();
  _isMusicPending = false;
}

void PlaybackController::StartPendingMusicIfSilent() {
  if (std::ranges::find(_playingSounds, AudioCategory::Music, &PlayingSound::category) !=
      _playingSounds.end())
    return;
  _isMusicPending = false;
  PlayNextClip();
}

void PlaybackController::RefillMusicQueue() {
  std::vector<AudioClipModel>& clips = _music->playlist.AudioClipModels;
  if (_music->playlist.ShuffleClips) ShuffleAll(clips, _engine.GetRuntime().random);
  _music->queue.assign(clips.rbegin(), clips.rend());
}

void PlaybackController::PlayNextClip() {
  if (!_music) return;
  if (_music->queue.empty()) RefillMusicQueue();
  if (_music->queue.empty()) return;
  const AudioClipModel clip = std::move(_music->queue.back());
  _music->queue.pop_back();
  constexpr float NoDelay = 0;
  constexpr bool Loops = false;
  PlayingSound* playing =
      Play(_music->playlist.Id, AudioCategory::Music, clip, NoDelay, Loops, [this] { PlayNextClip(); });
  if (!playing || _music->fadeInSeconds <= 0) return;
  playing->fade = Fade{.from = 0, .to = clip.VolumeFactor, .duration = _music->fadeInSeconds};
  playing->source->SetVolume(0);
}

// --- muting

void PlaybackController::AddMuteReason(AudioCategory category, std::string reason) {
  auto& reasons = _muteReasons[static_cast<std::size_t>(category)];
  if (reasons.insert(std::move(reason)).second && reasons.size() == 1) UpdateMute(category);
}

void PlaybackController::RemoveMuteReason(AudioCategory category, const std::string& reason) {
  auto& reasons = _muteReasons[static_cast<std::size_t>(category)];
  if (reasons.erase(reason) > 0 && reasons.empty()) UpdateMute(category);
}

void PlaybackController::UpdateMute(AudioCategory category) {
  const bool isMute = IsMute(category);
  for (const PlayingSound& playing : _playingSounds)
    if (playing.category == category) playing.source->SetMute(isMute);
  auto& muteChanged = category == AudioCategory::Sound ? OnSoundMuteChanged : OnMusicMuteChanged;
  muteChanged.Invoke(isMute);
}

void PlaySound(base::SoundType sound) {
  if (auto* playback = core::ProjectContext::GetInstance<PlaybackController>()) playback->PlaySound(sound);
}

}  // namespace ui
