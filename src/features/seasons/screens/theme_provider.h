// Looks up the current event's colours, pictures and on/off settings by key. They take precedence over those
// of earlier events, whose packs may still be loaded.
#pragma once

#include <memory>

#include "ui/packs/pack.h"
#include "ui/themes/theme_manager.h"

namespace seasons {

class LiveOpsThemeProvider final : public ui::IThemeProvider {
 public:
  void AddEventSettings(const std::shared_ptr<ui::Pack>& pack) { _event = pack; }
  void AddBannerSettings(const std::shared_ptr<ui::Pack>& pack) { _banner = pack; }
  void UnloadCurrent() {
    _event.reset();
    _banner.reset();
  }
  bool IsEventSettingsExists() const { return !_event.expired(); }
  bool IsBannerSettingsExists() const { return !_banner.expired(); }

  std::optional<base::Colour> GetColor(std::string_view key) const override {
    return Find(&IThemeProvider::GetColor, key);
  }
  std::optional<ui::ThemeSprite> GetSprite(std::string_view key) const override {
    return Find(&IThemeProvider::GetSprite, key);
  }
  std::optional<bool> GetState(std::string_view key) const override {
    return Find(&IThemeProvider::GetState, key);
  }
  void ThemeChanged(std::string_view) override {}  // each pack contains the values for all themes

 private:
  template <class Value>
  std::optional<Value> Find(std::optional<Value> (IThemeProvider::*getter)(std::string_view) const,
                            std::string_view key) const {
    for (const std::shared_ptr<ui::Pack>& pack : {_event.lock(), _banner.lock()}) {
      const IThemeProvider* packTheme = pack ? pack->Colours() : nullptr;
      if (!packTheme) continue;
      if (std::optional<Value> found = (packTheme->*getter)(key)) return found;
    }
    return std::nullopt;
  }

  std::weak_ptr<ui::Pack> _event;
  std::weak_ptr<ui::Pack> _banner;
};

}  // namespace seasons
