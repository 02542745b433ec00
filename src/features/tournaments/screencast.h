// Types for recording videos of the game. Currently unused.
#pragma once

#include <any>
#include <deque>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <typeindex>

namespace tournaments::screencast {

enum class InstructionConfigFeature {
  None,
  MathPuzzle,
  Tournaments,
  CrossPromo,
  AB_Newbase,
  UserProgress,
  EventsCore,
  LegendDifficulty,
  MasterDifficulty,
  CrocoQuest,
  TeamRace,
  SudokuOfTheDay,
  SudokuOfTheDayRegions,
  FastGiantDeleted,
  AreYouSure,
  GameOver,
  Me,
  BestScores,
  StoryBook,
  StyleTutor,
  Avatars
};

struct InstructionConfig {
  bool IsSpecial = false;
  bool IsOnlyMainScreen = false;
  bool IsOnlyPopup = false;
  int Variant = 0;
  InstructionConfigFeature Feature = InstructionConfigFeature::None;
};

struct MainMenuWindowScreencastSettings {
  std::string TdgBannerMessage;
  std::optional<std::type_index> ActiveBanner;
  int ContinueDifficulty = -1;
};

struct MeWindowScreencastSettings {
  const int Button;
  const float LeftContentScroll;
  const float RightContentScroll;
  const int RightScrollIndex;
  const bool BackOnClose;
};

struct PauseWindowScreencastSettings {
  const int Difficulty;
};

struct StyleTutorScreencastSettings {
  const bool IsFromThemeSelector;
};

class IScreenCasterProvider {
 public:
  virtual ~IScreenCasterProvider() = default;
  virtual void Run(const std::map<std::string, std::any>& launchParams) = 0;
};

// The daily challenge calendar needs no preparation for a recording.
class DcScreenCasterProvider final : public IScreenCasterProvider {
 public:
  void Run(const std::map<std::string, std::any>&) override {}
};

// A queue of slides to show while a video is being recorded. A slide is a window or one of its pages. Copy
// the class name instead of typing it, because the C of "Cast" is a Cyrillic letter.
class TournamentsScreenСastHelper {
 public:
  struct Data {
    std::function<void()> Action;
    int Slide = -1;
  };

  static void AddActionWithSlides(const std::function<void()>& action, int slides) {
    for (int slide = 0; slide < slides; ++slide) _queue.push_back({action, slide});
  }
  static Data GetAction() {
    if (_queue.empty()) return {};
    Data first = std::move(_queue.front());
    _queue.pop_front();
    return first;
  }
  static void Clear() { _queue.clear(); }

 private:
  static inline std::deque<Data> _queue;
};

}  // namespace tournaments::screencast
