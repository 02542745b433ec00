// The interface through which the rules of the seasonal events control the screens, texts and colours. It is
// implemented in screens/.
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
  // Returns the text as it is stored. To display it, pass it to ui::ToDisplayText, which joins Arabic
  // letters.
  virtual std::string GetTranslation(std::string_view key) const = 0;

  // AddBannerSettings applies the colours in the event's BannerPack, and AddEventSettings applies those in
  // its ResourcePack. Both stay in use until UnloadCurrent is called.
  virtual void AddBannerSettings(const LiveOpsEvent& event) = 0;
  virtual void AddEventSettings(const LiveOpsEvent& event) = 0;
  virtual void UnloadCurrent() = 0;

  virtual bool IsBannerView(const ui::Pack& pack, std::string_view layout) const = 0;
  virtual void OpenEventScreen(ui::WindowsManager& windows, const EventScreenSettings& settings) = 0;
  // Returns the texts and buttons of an alert popup. The buttons use `windows` to close it.
  virtual ui::VardPopupData GetAlertPopupData(LiveOpsAlertPopupType type, ui::WindowsManager& windows) = 0;
};

}  // namespace seasons
