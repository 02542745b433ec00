// Reads a holiday event's data from its packs. An invalid pack is reported and deleted, so that it is
// downloaded again.
#pragma once

#include <optional>

#include "features/events/content/pack_reading.h"
#include "features/events/event_module.h"
#include "features/holiday/rules/field_settings.h"

namespace events {
class ChainEvent;
}
namespace ui {
class Pack;
}

namespace holiday {

struct EventPreparationBannerData : events::BannerPaths {
  static constexpr std::string_view RecordName = "EventPreparationBannerData";
};

struct EventPreparationData {
  static constexpr std::string_view RecordName = "EventPreparationData";
  std::vector<std::string> TutorialPages;  // layout names, like the next two fields
  std::string FinishWinContent;
  std::string FinishLoseContent;
  bool NeedCustomActionSheet = false;
  // These settings are separate records in the same pack. On phones, FieldTabletSettings stays empty.
  EventPreparationFieldSettings FieldSettings;
  EventPreparationFieldTabletSettings FieldTabletSettings;

  void Describe(engine::Fields& fields);  // Fields: page (a list), win, lose, customActionSheet
};

class PreparationPacks {
 public:
  explicit PreparationPacks(events::ChainEvent& event) : _event(event) {}

  // These functions also load the pack, because the data refers to its layouts and pictures. If the pack is
  // missing or invalid, they return null or an empty template.
  const EventPreparationBannerData* GetBannerData();
  const EventPreparationData* GetResourcesData();
  engine::Template GetWidget();

  // GetWinScreenData() and GetActionSheetData() report missing colours, and then return std::nullopt.
  // GetActionSheetData() also returns std::nullopt if the event uses the standard action sheet.
  std::optional<events::EventWinScreenData> GetWinScreenData();
  std::optional<ui::EventActionSheetData> GetActionSheetData();

 private:
  // If the pack is invalid, these functions reject it and return std::nullopt.
  std::optional<EventPreparationBannerData> ReadBannerData(ui::Pack& pack) const;
  std::optional<EventPreparationData> ReadResourcesData(ui::Pack& pack) const;
  void ReportMissingColours(std::span<const std::string> missingKeys) const;

  events::ChainEvent& _event;
  std::optional<EventPreparationBannerData> _banner;
  std::optional<EventPreparationData> _resources;
};

}  // namespace holiday
