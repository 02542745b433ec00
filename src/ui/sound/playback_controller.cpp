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
    : _engine(engine), _frames(engine.FrameEnding.Subscribe(base::CatchExceptions([this] { Step(); }))) {}

void PlaybackController::AddSettings(const SoundEngineSettings& settings) {
  RemoveSettings(settings);
  _settings.emplace_back(settings);
}

void PlaybackController::RemoveSettings(const SoundEngineSettings& settings) {
  std::erase(_settings, &settings);
}

template <class Model>
const Model* PlaybackController::Find(std::vector<Model> SoundEngineSettings::*list,
                                      std::string_view id) const {
  const Model* found = nullptr;
  int priority = 0;
  for (const auto& settings : _settings) {
    if (!settings || (found && settings->Priority < priority)) continue;
    for (const Model& model : (*settings).*list)
      if (model.Id == id) found = &model, priority = settings->Priority;
  }
  return found;
}

// --- sounds

void PlaybackController::PlaySound(std::string_view id, float firstPlayDelaySeconds, int repeatTime,
                                   std::function<void()> onPlaySoundFinished) {
  const SoundModel* model = Find(&SoundEngineSettings::SoundsModels, id);
  if (!model || model->AudioClipModels.empty()) return;
  if (model->MaxCountSameTime > 0 && GetPlayingSounds(id) >= model->MaxCountSameTime) return;
  const int clip = _engine.GetRuntime().random.Range(0, static_cast<int>(model->AudioClipModels.size()));
  Play(id, AudioCategory::Sound, model->AudioClipModels[static_cast<std::size_t>(clip)],
       firstPlayDelaySeconds, repeatTime == 0, std::move(onPlaySoundFinished));
}

PlaybackController::Playing* PlaybackController::Play(std::string_view id, AudioCategory category,
                                                      const AudioClipModel& clip, float delay, bool loops,
                                                      std::function<void()> onFinished) {
  engine::Sound* sound = clip.AudioClip.Get();
  if (!sound) return nullptr;
  auto source = _engine.GetAudio().MakeSource();
  source->SetSound(sound);
  source->SetLoop(loops);
  source->SetSpeed(clip.MinPitch < clip.MaxPitch
                       ? _engine.GetRuntime().random.Range(clip.MinPitch, clip.MaxPitch)
                       : clip.MinPitch);
  source->SetVolume(clip.VolumeFactor);
  source->SetMute(IsMute(category));
  source->Play(delay);
  return &_playing.emplace_back(Playing{std::string(id), category, std::move(source), std::move(onFinished),
                                        _engine.FrameNumber(), std::nullopt});
}

void PlaybackController::StopLastSound(std::string_view id) {
  const auto last = std::find_if(_playing.rbegin(), _playing.rend(),
                                 [id](const Playing& playing) { return playing.id == id; });
  if (last != _playing.rend()) _playing.erase(std::next(last).base());
}

void PlaybackController::StopAllSounds(std::string_view id) {
  std::erase_if(_playing, [id](const Playing& playing) { return playing.id == id; });
}

void PlaybackController::StopAllSounds() {
  StopAll(AudioCategory::Sound);
}

void PlaybackController::StopAll(AudioCategory category) {
  std::erase_if(_playing, [category](const Playing& playing) { return playing.category == category; });
}

// Counts how many sounds with this id are playing. Sounds that have ended but haven't been removed yet don't
// count. Otherwise, they could suppress the click sound of the next tap. Sounds that were started in the
// current frame always count, because a tap that opens a window may request its click sound twice.
int PlaybackController::GetPlayingSounds(std::string_view id) const {
  return static_cast<int>(std::ranges::count_if(_playing, [&](const Playing& each) {
    return each.id == id && (each.startFrame == _engine.FrameNumber() || each.source->IsPlaying());
  }));
}

// --- called once per frame

void PlaybackController::Step() {
  for (Playing& playing : _playing) StepFade(playing);

  // Call the callbacks after this loop, because they may start or stop other sounds.
  std::vector<Playing> finished;
  for (std::size_t i = 0; i < _playing.size();) {
    if (_playing[i].source->IsPlaying() && !IsFadedOut(_playing[i])) {
      ++i;
      continue;
    }
    finished.push_back(std::move(_playing[i]));
    _playing.erase(_playing.begin() + static_cast<std::ptrdiff_t>(i));
  }
  for (const Playing& playing : finished)
    if (playing.onFinished) engine::RunSafely("PlaybackController.OnFinished", playing.onFinished);
  if (_isMusicPending) StartMusic();
}

void PlaybackController::StepFade(Playing& playing) const {
  if (!playing.fade) return;
  Fade& fade = *playing.fade;
  const float progress = fade.elapsed < fade.duration ? fade.elapsed / fade.duration : 1;
  playing.source->SetVolume(base::Lerp(fade.from, fade.to, progress));
  if (progress < 1)
    fade.elapsed += _engine.DeltaTime();
  else if (fade.to > 0)
    playing.fade.reset();
}

bool PlaybackController::IsFadedOut(const Playing& playing) const {
  return playing.fade && playing.fade->to == 0 && playing.fade->elapsed >= playing.fade->duration;
}

// --- music

void PlaybackController::PlayPlaylist(std::string_view id, const SwitchPlaylists& how) {
  const MusicPlaylist* playlist = Find(&SoundEngineSettings::Playlists, id);
  if (!playlist) return;
  if (how.type == SwitchPlaylistsTransitionType::Instant) {
    StopAll(AudioCategory::Music);
  } else {
    // Music that is already fading out continues to do so.
    for (Playing& playing : _playing) {
      if (playing.category != AudioCategory::Music || (playing.fade && playing.fade->to == 0)) continue;
      playing.fade = Fade{playing.source->Volume(), 0, how.fadeOutSeconds, 0};
      playing.onFinished = nullptr;
    }
  }
  _music = Music{*playlist, how.fadeInSeconds, {}};
  _isMusicPending = how.type == SwitchPlaylistsTransitionType::FadeInFadeOut;
  _isMusicPending ? StartMusic() : PlayNextClip();
}

void PlaybackController::StopCurrentMusicPlaylist() {
  StopAll(AudioCategory::Music);
  _music.reset();
  _isMusicPending = false;
}

void PlaybackController::StartMusic() {
  if (std::ranges::find(_playing, AudioCategory::Music, &Playing::category) != _playing.end()) return;
  _isMusicPending = false;
  PlayNextClip();
}

void PlaybackController::PlayNextClip() {
  if (!_music) return;
  if (_music->queue.empty()) {
    if (_music->playlist.ShuffleClips)
      ShuffleAll(_music->playlist.AudioClipModels, _engine.GetRuntime().random);
    _music->queue.assign(_music->playlist.AudioClipModels.rbegin(), _music->playlist.AudioClipModels.rend());
    if (_music->queue.empty()) return;
  }
  const AudioClipModel clip = std::move(_music->queue.back());
  _music->queue.pop_back();
  Playing* playing =
      Play(_music->playlist.Id, AudioCategory::Music, clip, 0, false, [this] { PlayNextClip(); });
  if (!playing || _music->fadeInSeconds <= 0) return;
  playing->fade = Fade{0, clip.VolumeFactor, _music->fadeInSeconds, 0};
  playing->source->SetVolume(0);
}

// --- muting

void PlaybackController::AddReason(AudioCategory category, std::string reason) {
  auto& reasons = _muteReasons[static_cast<std::size_t>(category)];
  if (reasons.insert(std::move(reason)).second && reasons.size() == 1) UpdateMute(category);
}

void PlaybackController::RemoveReason(AudioCategory category, const std::string& reason) {
  auto& reasons = _muteReasons[static_cast<std::size_t>(category)];
  if (reasons.erase(reason) > 0 && reasons.empty()) UpdateMute(category);
}

void PlaybackController::UpdateMute(AudioCategory category) {
  const bool isMute = IsMute(category);
  for (const Playing& playing : _playing)
    if (playing.category == category) playing.source->SetMute(isMute);
  (category == AudioCategory::Sound ? OnSoundMuteChanged : OnMusicMuteChanged).Invoke(isMute);
}

void PlaySound(base::SoundType sound) {
  if (auto* playback = core::ProjectContext::GetInstance<PlaybackController>()) playback->PlaySound(sound);
}

}  // namespace ui
