// What the rules of the seasonal events ask of their screens, texts and colours. It is in screens/.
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
  virtual void AddEventLocalization(ui::LocalizationTextFiles files) = 0;  // in place of the banner's
  virtual void RemoveLocalization() = 0;                                   // both
  virtual std::string GetTranslation(std::string_view key) const = 0;      // not shaped for Arabic

  // The colours of the event's BannerPack and ResourcePack, until UnloadCurrent.
  virtual void AddBannerSettings(const LiveOpsEvent& event) = 0;
  virtual void AddEventSettings(const LiveOpsEvent& event) = 0;
  virtual void UnloadCurrent() = 0;

  virtual bool IsBannerView(const ui::Pack& pack, std::string_view layout) const = 0;
  virtual void OpenEventScreen(ui::WindowsManager& windows, const EventScreenSettings& settings) = 0;
  // `windows` is where its buttons go back.
  virtual ui::VardPopupData GetAlertPopupData(LiveOpsAlertPopupType type, ui::WindowsManager& windows) = 0;
};

}  // namespace seasons
