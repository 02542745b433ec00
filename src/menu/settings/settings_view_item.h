// A row in the list of settings, with a switch and a title. The last row of a card can also have a
// description.
#pragma once

#include "base/terms/settings.h"
#include "core/settings/settings_config.h"
#include "engine/scene/layout.h"
#include "ui/controls/vard_toggle.h"

namespace engine {
class Image;
class OpacityGroup;
}  // namespace engine
namespace ui {
class LocalizedText;
class VardButton;
class VardRoundedUiElement;
}  // namespace ui

namespace menu {

// A speech bubble next to a setting. It tells the player when the mistake limit takes effect.
class PopoverView final : public engine::Component {
 public:
  void Describe(engine::Fields& fields) override;  // fields: group, button
  void OnCreate() override;
  void Show(bool isShown);

 private:
  bool _isShown = false;
  base::Ref<engine::OpacityGroup> _canvasGroup;
  base::Ref<ui::VardButton> _button;
  engine::Tween _fadeTween;
};

// The position of a row within its card.
enum class SettingsViewItemState { Single = 0, GroupStart = 1, GroupMiddle = 2, GroupEnd = 3 };

class SettingsViewItem final : public engine::Component {
 public:
  // Fields: toggle, icon, tile (behind the icon), content (everything but the switch), title, description,
  // descriptionPanel, space (above the first row of a card), background, popover (a template)
  void Describe(engine::Fields& fields) override;

  void Init(base::SettingsItemType type, const core::SettingsConfigItem& config);
  base::SettingsItemType Type() const { return _type; }
  const core::SettingsConfigItem& Config() const { return *_config; }
  ui::VardToggle& Toggle() const { return *_toggle; }
  // Displays the row as the first, a middle, the last or the only row of its card.
  void SetState(SettingsViewItemState state);

  // A locked row is paler.
  void SetInteractable(bool isInteractable);
  // Call this when the window opens. Doesn't notify the switch's subscribers.
  void ShowInitialValue(bool value);
  bool InitialValue() const { return _initialValue; }
  void ShowPopover(bool isShown);

 private:
  base::SettingsItemType _type = base::SettingsItemType::Sound;
  const core::SettingsConfigItem* _config = nullptr;
  bool _initialValue = false;  // the value when the window was opened
  base::Ref<ui::VardToggle> _toggle;
  base::Ref<engine::Image> _icon;
  base::Ref<engine::Image> _tile;
  base::Ref<engine::OpacityGroup> _content;
  base::Ref<ui::LocalizedText> _title;
  base::Ref<ui::LocalizedText> _description;
  base::Ref<engine::Node> _descriptionPanel;
  base::Ref<engine::Node> _space;
  base::Ref<ui::VardRoundedUiElement> _background;
  engine::Template _popoverBlueprint;
  base::Ref<PopoverView> _popover;
};

}  // namespace menu
