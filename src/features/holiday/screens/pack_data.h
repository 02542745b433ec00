// What a holiday takes from its packs. Each is read and checked once; one that fails is reported and deleted,
// so that it is fetched again.
#pragma once

#include <optional>

#include "engine/scene/layout.h"
#include "features/holiday/rules/field_settings.h"

namespace events {
class ChainEvent;
}

namespace holiday {

struct EventPreparationBannerData {
  static constexpr std::string_view RecordName = "EventPreparationBannerData";
  std::string BannerPhone;
  std::string BannerTablet;  // may be left out

  void Describe(engine::Fields& fields);  // phone, tablet
  engine::Template GetBanner() const;
};

struct EventPreparationData {
  static constexpr std::string_view RecordName = "EventPreparationData";
  std::vector<std::string> TutorialPages;  // layouts, like the next two
  std::string FinishWinContent;
  std::string FinishLoseContent;
  bool NeedCustomActionSheet = false;
  // Records of their own beside this one; the sides are read only on tablets.
  EventPreparationFieldSettings FieldSettings;
  EventPreparationFieldTabletSettings FieldTabletSettings;

  void Describe(engine::Fields& fields);  // page (a list), win, lose, customActionSheet
};

class PreparationPacks {
 public:
  explicit PreparationPacks(events::ChainEvent& event) : _event(event) {}

  // None, or unset, while the pack isn't there.
  const EventPreparationBannerData* GetBannerData();
  const EventPreparationData* GetResourcesData();
  engine::Template GetWidget();

 private:
  events::ChainEvent& _event;
  std::optional<EventPreparationBannerData> _banner;
  std::optional<EventPreparationData> _resources;
};

}  // namespace holiday
