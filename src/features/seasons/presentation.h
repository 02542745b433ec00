// The interface through which the seasonal events control their screens, texts and colours. Implemented in
// screens/.
#pragma once

#include <string>

#include "features/seasons/wire/terms.h"
#include "ui/texts/localization_files.h"

namespace ui {
class Pack;
class WindowsManager;
struct VardPopupData;
}  // namespace ui

namespace seasons {

class LiveOpsEvent;

class ILiveOpsPresentation {
 public:
  virtual ~ILiveOpsPresentation() = default;

  virtual void AddBannerLocalization(ui::LocalizationTextFiles files) = 0;
  virtual void AddEventLocalization(ui::LocalizationTextFiles files) = 0;  // replaces the banner's texts
  virtual void RemoveLocalization() = 0;  // removes the texts of both the banner and the event
  // Pass the text to ui::ToDisplayText before showing it, so that Arabic letters are joined.
  virtual std::string GetTranslation(std::string_view key) const = 0;

  // AddBannerSettings applies the colours of the event's BannerPack, and AddEventSettings those of its
  // ResourcePack.
  virtual void AddBannerSettings(const LiveOpsEvent& event) = 0;
  virtual void AddEventSettings(const LiveOpsEvent& event) = 0;
  virtual void UnloadCurrent() = 0;

  virtual bool IsBannerView(const ui::Pack& pack, std::string_view layout) const = 0;
  virtual void OpenEventScreen(ui::WindowsManager& windows, const EventScreenSettings& settings) = 0;
  // Returns the texts and buttons of an alert. The buttons use `windows` to close it.
  virtual ui::VardPopupData GetAlertPopupData(LiveOpsAlertPopupType type, ui::WindowsManager& windows) = 0;
};

}  // namespace seasons
