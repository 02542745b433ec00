// The interface through which the seasonal events control their screens, texts and colours. Implemented in
// screens/presentation.cpp.
#pragma once

#include <string>

#include "features/seasons/rules/live_ops_analytics.h"

namespace core {
struct Binding;
}
namespace ui {
class Pack;
class WindowsManager;
}  // namespace ui

namespace seasons {

class LiveOpsEvent;

// Parameters for opening the event's screen and its tutorial.
struct EventScreenSettings {
  // Reported to analytics unless it is `none`.
  seasons::OpenPlacement Placement = seasons::OpenPlacement::none;
  LiveOpsScreenPlacement OpenPlacement = LiveOpsScreenPlacement::None;
  int CurrentPage = -1;  // the postcard to show; −1 lets the screen choose
  bool IsOnBoarding = false;
  int TargetTutorialPage = 0;
};

class ILiveOpsPresentation {
 public:
  virtual ~ILiveOpsPresentation() = default;

  // Makes the texts and colours of one of the event's packs available. The pack must be valid.
  virtual void AddPack(const LiveOpsEvent& event, LiveOpsResourceType type) = 0;
  // Removes the texts and colours of all packs.
  virtual void RemovePacks() = 0;
  // Pass the text to ui::ToDisplayText before showing it, so that Arabic letters are joined.
  virtual std::string GetTranslation(std::string_view key) const = 0;

  virtual bool IsBannerView(const ui::Pack& pack, std::string_view layout) const = 0;
  virtual void OpenEventScreen(ui::WindowsManager& windows, const EventScreenSettings& settings) = 0;
};

// Call this before initialising the controller, which may show an event immediately.
ILiveOpsPresentation& BindPresentation(core::Binding& project);

}  // namespace seasons
