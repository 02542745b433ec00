#include "features/me/rules/me_elements_provider.h"

#include <algorithm>

#include "platform/analytics/screens_analytics.h"
#include "ui/controls/toast_controller.h"
#include "ui/sound/playback_controller.h"

namespace me {

using platform::ScreensAnalytics;

namespace {
constexpr std::string_view StatisticsScreenName = "me";
constexpr float FirstPhoneOffset = 32;
constexpr float FirstTabletOffset = 24;
constexpr float SmallOffset = 8;
constexpr float DefaultOffset = 24;
constexpr float DefaultButtonHeight = 44;
constexpr float BigButtonHeight = 82;
constexpr float DividerHeight = 1;

void AddPressActions(MeWindowElementSettings& row, const MeElement& element) {
  const std::string_view name = element.StatisticsAction;
  row.PressActionDefault = [name, action = element.OnDefaultAction](MeWindowElementModel&) {
    ui::PlaySound(base::SoundType::Button);
    ScreensAnalytics::SendScreenAction(StatisticsScreenName, name);
    ui::Run(action);
  };
  row.PressActionContentBack = [name](MeWindowElementModel&) {
    ScreensAnalytics::SendScreenAction(name, "back");
    ScreensAnalytics::SendScreen(StatisticsScreenName, name);
  };
}
}  // namespace

void MeElementsTemplates::Describe(engine::Fields& fields) {
  fields("button", Button);
  fields("bigButton", BigButton);
  fields("space", Space);
  fields("divider", Divider);
  fields("newMessageButton", NewMessageButton);
  fields("avatarsButton", AvatarsButton);
  fields("privacyPreferencesButton", PrivacyPreferencesButton);
}

void MeTabResources::Describe(engine::Fields& fields) {
  fields("image", Image);
  fields("color", SpriteColor);
  fields("backColor", SpriteBackColor);
}

void MeSettings::Describe(engine::Fields& fields) {
  fields("tabBar", TabBarTemplate);
  fields("toast", ToastTemplate);
  fields("rows", Templates);
  fields("entry", Resources);
}

void MeElementsProvider::CreateElements(const MeSettings& settings, std::vector<MeElement> elements,
                                        bool isTablet) {
  _settings = settings;
  _isTablet = isTablet;
  for (MeElement& element : elements) AddRow(std::move(element));
  constexpr bool StartsGroup = true;
  InsertSpace(_rows.size(), {}, StartsGroup);
}

void MeElementsProvider::UpdateToast(ui::ToastController* toast) {
  _toast = toast;
}

const std::vector<MeElementsProvider::Row>& MeElementsProvider::SettingsList() {
  for (const auto& [element, row] : _elements)
    if (element.Pane.GetData) row->ContentSettings = element.Pane.GetData(_toast.Get());
  return _rows;
}

// --- entries

void MeElementsProvider::AddRow(MeElement element) {
  const Row row = GetSettings(element);
  InsertWithSeparator(row);
  const bool hasPane = row->GetContentTemplateFunc != nullptr;
  const bool isFirstWithPane = hasPane && !_defaultElement;
  if (isFirstWithPane) _defaultElement = row;
  _elements.push_back({std::move(element), row});
}

// Inserts a row into the list, with a space or a line above it if necessary.
void MeElementsProvider::InsertWithSeparator(const Row& row) {
  const std::size_t groupSize = row->HasGroup() ? AddToGroup(row) : 0;
  const bool startsGroup = groupSize == 1;
  const bool continuesGroup = groupSize > 1;

  std::size_t rowIndex = GetInsertIndex(_rows, row->Type);
  const bool hasSpaceAbove = InsertSpace(rowIndex, *row, startsGroup);
  if (hasSpaceAbove) ++rowIndex;
  _rows.insert(_rows.begin() + static_cast<std::ptrdiff_t>(rowIndex), row);
  if (continuesGroup) InsertSeparator(rowIndex, MeWindowElementType::Divider, DividerHeight, *row);
  _isPreviousRowBig = row->IsBig;
}

MeElementsProvider::Row MeElementsProvider::GetSettings(const MeElement& element) const {
  auto row = std::make_shared<MeWindowElementSettings>();
  row->Name = "me_" + std::string(element.StatisticsAction);
  row->Type = element.Type;
  row->IsBig = element.IsBig;
  row->GroupId = element.GroupId;
  row->ControlTemplate = GetControlTemplate(element);
  row->Height = element.IsBig ? BigButtonHeight : DefaultButtonHeight;
  row->LocalizationKeyTitle = element.LocalizationKeyTitle;
  row->ShowContentHeaderSeparator = element.NeedContentHeaderSeparator;
  row->CustomContentPadding = element.ContentPadding;
  AddPressActions(*row, element);
  row->GetControlAvailabilityFunc = [isAvailable = element.Pane.IsAvailable](const MeWindowElementModel&) {
    return !isAvailable || isAvailable();
  };
  if (const int rank = GetRank(element.Type); rank >= 0) {
    const MeTabResources& resources = _settings.Resources[static_cast<std::size_t>(rank)].second;
    row->Sprite = resources.Image;
    row->SpriteColor = resources.SpriteColor;
    row->SpriteBackColor = resources.SpriteBackColor;
  }
  const MePane& pane = element.Pane;
  const auto& content =
      _isTablet && pane.ContentTemplateTablet.IsSet() ? pane.ContentTemplateTablet : pane.ContentTemplate;
  if (content.IsSet()) {
    row->GetContentTemplateFunc = [content](const MeWindowElementModel&) { return content; };
    row->LocalizationKeyContentTitle = element.LocalizationKeyTitle;
  }
  row->IsInteractable = content.IsSet() || element.OnDefaultAction;
  return row;
}

const engine::Template& MeElementsProvider::GetControlTemplate(const MeElement& element) const {
  const MeElementsTemplates& templates = _settings.Templates;
  if (element.Pane.ControlTemplate.IsSet()) return element.Pane.ControlTemplate;
  switch (element.Type) {
    case MeWindowElementType::NewMessages:
      return templates.NewMessageButton;
    case MeWindowElementType::PrivacyPreferences:
      return templates.PrivacyPreferencesButton;
    case MeWindowElementType::Avatars:
      return templates.AvatarsButton;
    default:
      return element.IsBig ? templates.BigButton : templates.Button;
  }
}

std::size_t MeElementsProvider::AddToGroup(const Row& row) {
  std::vector<Row>& group = _groups[row->GroupId];
  const auto insertIndex = static_cast<std::ptrdiff_t>(GetInsertIndex(group, row->Type));
  group.insert(group.begin() + insertIndex, row);
  for (std::size_t i = 0; i < group.size(); ++i) group[i]->GroupOrder = static_cast<int>(i);
  return group.size();
}

// --- spaces and lines

// Inserts a space above `rowBelow` if necessary. Returns whether it did.
bool MeElementsProvider::InsertSpace(std::size_t index, const MeWindowElementSettings& rowBelow,
                                     bool startsGroup) {
  const bool isFirstRow = !_isPreviousRowBig.has_value();
  float spaceHeight = 0;
  if (isFirstRow)
    spaceHeight = _isTablet ? FirstTabletOffset : FirstPhoneOffset;
  else if (*_isPreviousRowBig && rowBelow.IsBig)
    spaceHeight = SmallOffset;
  else if (!rowBelow.IsBig && startsGroup)
    spaceHeight = DefaultOffset;
  if (spaceHeight == 0) return false;
  InsertSeparator(index, MeWindowElementType::EmptySpace, spaceHeight, rowBelow);
  return true;
}

// Inserts a space or a line that is hidden whenever the row `rowBelow` is hidden.
void MeElementsProvider::InsertSeparator(std::size_t index, MeWindowElementType type, float height,
                                         const MeWindowElementSettings& rowBelow) {
  const MeElementsTemplates& templates = _settings.Templates;
  auto separator = std::make_shared<MeWindowElementSettings>();
  separator->Type = type;
  separator->Height = height;
  separator->ControlTemplate = type == MeWindowElementType::Divider ? templates.Divider : templates.Space;
  separator->GetControlAvailabilityFunc = rowBelow.GetControlAvailabilityFunc;
  _rows.insert(_rows.begin() + static_cast<std::ptrdiff_t>(index), std::move(separator));
}

// Returns the index where a row of this type must be inserted, according to the order in `Resources`.
std::size_t MeElementsProvider::GetInsertIndex(std::span<const Row> rows, MeWindowElementType type) const {
  const int rank = GetRank(type);
  const auto nextRow = std::ranges::find_if(rows, [&](const Row& row) { return GetRank(row->Type) > rank; });
  if (type == MeWindowElementType::Debug || nextRow == rows.end()) return rows.size();
  return static_cast<std::size_t>(std::max<std::ptrdiff_t>(nextRow - rows.begin() - 1, 0));
}

int MeElementsProvider::GetRank(MeWindowElementType type) const {
  const auto& resources = _settings.Resources;
  const auto found =
      std::ranges::find_if(resources, [type](const auto& entry) { return entry.first == type; });
  return found == resources.end() ? -1 : static_cast<int>(found - resources.begin());
}

}  // namespace me
