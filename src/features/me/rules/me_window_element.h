// One row of the Me window: the record that describes it, and what the window has made of that.
#pragma once

#include <any>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/scene/layout.h"
#include "ui/views/widget_controller.h"

namespace me {

class MeWindowControl;
class MeWindowGroupsController;
struct MeWindowElementModel;

// How far a pane stays from both sides.
struct MeWindowElementContentPaddingSettings {
  bool OverridePadding = false;
  float PhoneValue = 0;
  float TabletPortraitValue = 0;
  float TabletLandscapeValue = 0;
};

struct MeWindowElementSettingsBase {
  using Action = std::function<void(MeWindowElementModel&)>;

  std::string Name;                  // of its node; empty: that of the template
  engine::Template ControlTemplate;  // with a MeWindowControl
  float Height = 0;                  // buttons grow beyond it with their text
  std::string Sprite;
  std::string SpriteColor;  // these two are keys of the theme; empty: as in the template
  std::string SpriteBackColor;
  std::string LocalizationKeyTitle;
  std::string LocalizationKeySubtitile;
  int GroupId = 0;  // 0 or less: none
  int GroupOrder = 0;
  bool IsInteractable = true;  // off: it leads nowhere
  Action PressActionDefault;
  Action PressActionContentBack;  // its pane was closed with back
  // None: the window never hides the row.
  std::function<bool(const MeWindowElementModel&)> GetControlAvailabilityFunc;
  // None, or a template that is not set: the row has no pane.
  std::function<engine::Template(const MeWindowElementModel&)> GetContentTemplateFunc;
  std::string LocalizationKeyContentTitle;
  bool ShowContentHeaderSeparator = true;
  std::optional<MeWindowElementContentPaddingSettings> CustomContentPadding;
  std::any ContentSettings;  // for the pane's OnInit
};

// A row is known by the identity of its record.
struct MeWindowElementsSettings {
  std::shared_ptr<const MeWindowElementSettingsBase> DefaultElement;  // opens by itself on tablets
  std::vector<std::shared_ptr<const MeWindowElementSettingsBase>> ElementsList;
};

struct MeWindowElementModel {
  std::shared_ptr<const MeWindowElementSettingsBase> Settings;
  MeWindowElementSettingsBase::Action PressActionInner;  // the window's
  base::Ref<MeWindowControl> SpawnedControl;
  base::Ref<ui::AbstractWindowContent> SpawnedContent;  // none until it is first opened
  MeWindowGroupsController* GroupsController = nullptr;
  ui::IShowAnimation* ShowAnimation = nullptr;  // components of the pane, on tablets
  ui::IHideAnimation* HideAnimation = nullptr;

  bool IsAvailable() const {
    return !Settings->GetControlAvailabilityFunc || Settings->GetControlAvailabilityFunc(*this);
  }
};

}  // namespace me
