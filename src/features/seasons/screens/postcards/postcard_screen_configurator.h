// Shares the height of the postcard screen out between the countdown, the cards, the dots and the button.
#pragma once

#include <optional>
#include <vector>

#include "engine/scene/fields.h"
#include "ui/windows/window.h"

namespace seasons {

// The countdown and the cards hang from the top; the dots and the button stand on the bottom.
struct PostcardPlaces {
  float CardSize = 0;
  float CardsY = 0;
  float PaginatorY = 0;
  std::optional<float> TimerY;  // none: where the layout has it
  std::optional<float> ButtonY;
};

// Fixed heights in units; what is left goes to the spaces by their shares.
struct PostcardPhoneMeasures {
  float TopOffset = 100, CardHeader = 36, Paginator = 20, Button = 50, CardXOffset = 20;
  float TopShare = 1, MiddleSpaceMax = 24, BottomShare = 1.5f;
  void Describe(engine::Fields& fields);
  PostcardPlaces Place(base::Vec2 screen) const;
};

struct PostcardTabletMeasures {
  float TimerOffset = 24, PaginatorSpace = 40, CardShare = 0.5f;
  float TopOffset = 44, Timer = 48, CardHeader = 36, Paginator = 20, Button = 50;
  float TopShare = 1, MiddleShare = 1, BottomShare = 2;
  void Describe(engine::Fields& fields);
  PostcardPlaces Place(base::Vec2 screen) const;
};

// On the node that is the whole safe screen.
class LiveOpsPostcardScreenDynamicConfigurator final : public engine::Component {
 public:
  // timer, cards, paginator, button, phone, shortPhone, tablet, tabletLandscape
  void Describe(engine::Fields& fields) override;
  void Configure();
  float CardSize() const { return _cardSize; }

 private:
  base::Ref<engine::Node> _timer;
  base::Ref<engine::Node> _cards;
  base::Ref<engine::Node> _paginator;
  base::Ref<engine::Node> _button;
  PostcardPhoneMeasures _phone;
  PostcardPhoneMeasures _shortPhone;
  PostcardTabletMeasures _tablet;
  PostcardTabletMeasures _tabletLandscape{.TimerOffset = 16, .PaginatorSpace = 16, .CardShare = 0.55f};
  float _cardSize = 0;
};

// A record for packs that fix the size of their cards by device.
struct PostcardScreenSettings {
  static constexpr std::string_view RecordName = "PostcardScreenSettings";
  struct DeviceSetting {
    bool IsTablet = false;
    ui::VardScreenOrientation Orientation = ui::VardScreenOrientation::Everything;
    int PostcardSize = 314;
    int ButtonsPositionPercent = 10;
    void Describe(engine::Fields& fields);
  };
  std::vector<DeviceSetting> Settings;

  void Describe(engine::Fields& fields) { fields("setting", Settings); }
  const DeviceSetting* GetSettings(bool isTablet,
                                   ui::VardScreenOrientation orientation) const;  // the first that fits
};

}  // namespace seasons
