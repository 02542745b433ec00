// A card in the list of difficulties. It shows a picture, the name of the difficulty, the player's progress,
// and the experience points for a win. If the difficulty is locked, it explains how to unlock it.
#pragma once

#include "base/terms/game_terms.h"
#include "ui/controls/vard_button.h"

namespace engine {
class Image;
class Text;
}  // namespace engine

namespace ui {

class LocalizedText;

enum class DifficultyState { locked = 0, unlocked = 1 };

// Shows the player's progress for one difficulty. Implement this interface in a component on a child node of
// the button.
class IDifficultyProgressItem {
 public:
  virtual ~IDifficultyProgressItem() = default;
  virtual void Initialize(base::LevelDifficulty difficulty) = 0;
};

class VardButtonWithImage final : public VardButton {
 public:
  // Fields, plus those of VardButton:
  //   image, separator, lockIcon, xpIcon, xpText, difficultyIcon, mainText, descriptionText, diffProgressItem
  //   unlockedColour, lockedColour: the colours of the main text
  //   needUpdateState: false for a card that is never locked
  //   needUpdateIcon: true for a card with two icons, defaultIcon and specialIcon
  void Describe(engine::Fields& fields) override;
  void OnFieldsChanged() override;

  void SetSprite(std::string picture);
  void SetTextKey(std::string key);
  void SetSeparatorEnable(bool isVisible);
  // Call this function first, because the next two have no effect while the difficulty is locked.
  // `descriptionText` explains how to unlock the difficulty.
  void SetState(DifficultyState state, std::string_view descriptionText);
  void SetDifficulty(base::LevelDifficulty difficulty);  // shows the player's progress
  void SetExperience(int experience);
  void UpdateIcon(bool isSpecial);  // has no effect if the card has only one icon

 private:
  base::Ref<engine::Image> _image;
  base::Ref<engine::Node> _separator;
  base::Ref<engine::Node> _lockIcon;
  base::Ref<engine::Node> _xpIcon;
  base::Ref<engine::Text> _xpText;
  base::Ref<engine::Image> _difficultyIcon;
  base::Ref<LocalizedText> _mainText;
  base::Ref<engine::Text> _descriptionText;
  base::Ref<IDifficultyProgressItem> _diffProgressItem;
  bool _needUpdateState = true;
  bool _needUpdateIcon = false;
  std::string _defaultIcon;
  std::string _specialIcon;
  base::Colour _unlockedColour;
  base::Colour _lockedColour;
  bool _isLocked = false;
};

}  // namespace ui
