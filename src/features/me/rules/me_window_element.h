// The settings of a row of the "Me" window, and the objects that the window has created for it.
#pragma once

#include <any>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/scene/layout.h"
#include "features/me/window_content.h"
#include "ui/windows/window.h"

namespace me {

class MeWindowControl;
class MeWindowGroupsController;
struct MeWindowElementModel;

// The left and right margin of a pane.
struct MeWindowElementContentPaddingSettings {
  bool OverridePadding = false;
  float PhoneValue = 0;
  float TabletPortraitValue = 0;
  float TabletLandscapeValue = 0;
};

struct MeWindowElementSettingsBase {
  using Action = std::function<void(MeWindowElementModel&)>;

  std::string Name;                  // name of the node; if empty, the template's name is kept
  engine::Template ControlTemplate;  // must contain a MeWindowControl
  float Height = 0;                  // minimum height; buttons grow with their text
  std::string Sprite;
  std::string SpriteColor;  // theme key, like SpriteBackColor; if empty, the template's colour is kept
  std::string SpriteBackColor;
  std::string LocalizationKeyTitle;
  std::string LocalizationKeySubtitile;
  bool IsFixed = false;  // stays in place while the list scrolls
  int GroupId = 0;       // 0 or less means no group
  int GroupOrder = 0;
  bool IsInteractable = true;  // false if a tap does nothing
  Action PressActionDefault;
  Action PressActionContentBack;  // called when the player goes back from the pane
  // If this is empty, the row is always available.
  std::function<bool(const MeWindowElementModel&)> GetControlAvailabilityFunc;
  // If this is empty or returns an unset template, the row has no pane.
  std::function<engine::Template(const MeWindowElementModel&)> GetContentTemplateFunc;
  std::string LocalizationKeyContentTitle;
  bool ShowContentHeaderSeparator = true;
  std::optional<MeWindowElementContentPaddingSettings> CustomContentPadding;
  std::any ContentSettings;  // passed to the pane's OnInit
};

// The rows of the window. A row is identified by the address of its settings.
struct MeWindowElementsSettings {
  std::shared_ptr<const MeWindowElementSettingsBase> DefaultElement;  // opens automatically on tablets
  std::vector<std::shared_ptr<const MeWindowElementSettingsBase>> ElementsList;
};

struct MeWindowElementModel {
  std::shared_ptr<const MeWindowElementSettingsBase> Settings;
  MeWindowElementSettingsBase::Action PressActionInner;  // opens the pane; set by the window
  base::Ref<MeWindowControl> SpawnedControl;
  base::Ref<AbstractWindowContent> SpawnedContent;  // null until the pane is first opened
  MeWindowGroupsController* GroupsController = nullptr;
  ui::IShowAnimation* ShowAnimation = nullptr;  // optional components of the pane, for tablets
  ui::IHideAnimation* HideAnimation = nullptr;

  bool IsAvailable() const {
    return !Settings->GetControlAvailabilityFunc || Settings->GetControlAvailabilityFunc(*this);
  }
};

}  // namespace me
