// What stands above the widgets of the win screen: the board, unless a feature has something to celebrate.
//
//   resolver.Add(std::make_unique<WinsScreenDataDiffProgress>());     at the start, the first that wants wins
#pragma once

#include <memory>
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

class IWinScreenData {
 public:
  virtual ~IWinScreenData() = default;
  virtual bool NeedShowSpecificContent() const = 0;
  virtual WinScreenContentType Type() const = 0;
};
class WinsScreenDataDiffProgress final : public IWinScreenData {
 public:
  bool NeedShowSpecificContent() const override;
  WinScreenContentType Type() const override { return WinScreenContentType::DiffProgress; }
};
class WinScreenDataUserProgress final : public IWinScreenData {
 public:
  bool NeedShowSpecificContent() const override;
  WinScreenContentType Type() const override { return WinScreenContentType::UserProgress; }
};
class WinScreenDataEmpty final : public IWinScreenData {
 public:
  bool NeedShowSpecificContent() const override;
  WinScreenContentType Type() const override { return WinScreenContentType::Empty; }
};

// Whether the rank or the experience grows in place of the board's flight.
bool IsExperienceShown();

// --- what is in it

class WinScreenContentBase : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // group, type, minHeight
  void OnDestroy() override { OnClose(); }

  engine::OpacityGroup& Group() const { return *_canvasGroup; }
  WinScreenContentType ContentType() const { return _type; }
  float MinHeight() const { return _minHeight.Value(); }  // less than 0: none
  void ShowOnce();
  void Clear();  // for another win on the same screen

  virtual void OnAnimate() {}

 protected:
  virtual void OnShow() {}
  virtual void OnClose() {}

 private:
  base::Ref<engine::OpacityGroup> _canvasGroup;
  WinScreenContentType _type = WinScreenContentType::Default;
  ui::DeviceSpecificFloat _minHeight{-1, -1, -1, -1};
  bool _isShowed = false;
};

class WinScreenContentEmpty final : public WinScreenContentBase {};

// Holds what the feature of its type makes: the stars of a difficulty, or the player's rank.
class IWinScreenCelebration;
class WinScreenContentCelebration final : public WinScreenContentBase {
 public:
  void OnAnimate() override;

 protected:
  void OnShow() override;

 private:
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
  WinScreenContentBase* ActiveSpecificContent() const { return _activeContent.Get(); }
  engine::LayoutElement& LayoutElement() const { return *_containerLayoutElement; }

 private:
  base::Ref<engine::LayoutElement> _containerLayoutElement;
  std::vector<base::Ref<engine::Node>> _defaultContent;
  std::vector<base::Ref<WinScreenContentBase>> _contents;
  base::Ref<WinScreenContentBase> _activeContent;
};

// One for the running game.
class WinScreenMainContentResolver {
 public:
  void Add(std::unique_ptr<IWinScreenData> data) { _candidates.push_back(std::move(data)); }
  // The board flies into the win screen, for nobody else wants its place.
  bool NeedAnimateLevelPreview() const { return !FindCandidate(); }
  // Answers whether there is a place for the board.
  bool ShowContent(WinScreenContentProvider& contentProvider);
  void AnimateContent();

  // Before the win screen of a game that raised none of the signals of a level, the math puzzle: what the
  // last level has earned is not to be celebrated again.
  base::Signal<> WonWithoutLevel;

 private:
  const IWinScreenData* FindCandidate() const;

  std::vector<std::unique_ptr<IWinScreenData>> _candidates;
  base::Ref<WinScreenContentProvider> _provider;  // whose content was switched on last
};

}  // namespace menu
