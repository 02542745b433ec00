// What stands above the widgets of the win screen: the board, unless a feature has something to celebrate.
//
//   resolver.Add(WinScreenContentType::DiffProgress, HasStarsToShow);  // the first that is wanted gets it
#pragma once

#include <vector>

#include "base/enum_names.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/groups.h"
#include "engine/scene/layout.h"
#include "ui/device/device_specific.h"

namespace menu {

enum class WinScreenContentType { Default = 0, DiffProgress = 1, UserProgress = 2, Empty = 3 };
constexpr auto NamesOf(WinScreenContentType) {
  using enum WinScreenContentType;
  return base::EnumNames<WinScreenContentType>({{Default, "default"},
                                                {DiffProgress, "diffProgress"},
                                                {UserProgress, "userProgress"},
                                                {Empty, "empty"}});
}

// --- who wants the place

bool HasStarsToShow();
bool IsExperienceShown();    // the rank or the experience grows instead of the board's flight
bool IsScoreWithoutBoard();  // the score takes the title's place, and nothing the board's

// --- what is in it

class IWinScreenCelebration;

// Holds what the feature of its type makes: the stars of a difficulty, or the player's rank; or nothing.
class WinScreenContent final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // group, type, minHeight

  engine::OpacityGroup& Group() const { return *_canvasGroup; }
  WinScreenContentType ContentType() const { return _type; }
  float MinHeight() const { return _minHeight.Value(); }  // less than 0: none
  void ShowOnce();
  void Clear();  // for another win on the same screen
  void Animate();

 private:
  base::Ref<engine::OpacityGroup> _canvasGroup;
  WinScreenContentType _type = WinScreenContentType::Default;
  ui::DeviceSpecificFloat _minHeight{-1, -1, -1, -1};
  bool _isShowed = false;
  base::Ref<IWinScreenCelebration> _celebration;
};

// Of one win screen: switches between the board's place and the contents that there are.
class WinScreenContentProvider final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // element, default (list), content (list)

  void Show(WinScreenContentType type);
  void Clear();  // back to the board's place
  void SetMinHeight(engine::LayoutElement& element, float defaultValue) const;
  void AnimateContent();
  bool IsDefaultContent() const { return !_activeContent; }
  WinScreenContent* ActiveSpecificContent() const { return _activeContent.Get(); }
  engine::LayoutElement& LayoutElement() const { return *_containerLayoutElement; }

 private:
  base::Ref<engine::LayoutElement> _containerLayoutElement;
  std::vector<base::Ref<engine::Node>> _defaultContent;
  std::vector<base::Ref<WinScreenContent>> _contents;
  base::Ref<WinScreenContent> _activeContent;
};

// One for the running game.
class WinScreenMainContentResolver {
 public:
  void Add(WinScreenContentType type, bool (*isWanted)()) { _candidates.push_back({type, isWanted}); }
  // The board flies into the win screen, for nobody else wants its place.
  bool NeedAnimateLevelPreview() const { return !FindCandidate(); }
  // Answers whether there is a place for the board.
  bool ShowContent(WinScreenContentProvider& contentProvider) const;

  // Before the win screen of a game that raised none of the signals of a level, the math puzzle: what the
  // last level has earned is not to be celebrated again.
  base::Signal<> WonWithoutLevel;

 private:
  struct Candidate {
    WinScreenContentType type;
    bool (*isWanted)();
  };
  const Candidate* FindCandidate() const;

  std::vector<Candidate> _candidates;
};

}  // namespace menu
