/*
 * Turns the elements into the list of rows that the window shows, with spaces and lines between
 * them. CreateElements() sorts the elements by their position in the configuration, and AddRow()
 * appends each one after the separator above it. Rows get their pane data only from UpdateToast(),
 * so it must run before the panes are used, and again whenever the toast changes.
 */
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

// The closures keep only a view of the name, so its text must outlive the rows. The action is
// copied, so it doesn't depend on the element.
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
  // The order of these entries is also the order of the rows, and each one holds the picture and
  // colours for its type.
  fields("entry", Resources);
}

void MeElementsProvider::CreateElements(std::vector<MeElement> elements, bool isTablet) {
  _isTablet = isTablet;
  // An empty rank compares less than any number, so types that the configuration lacks come first,
  // in their incoming order because the sort is stable. If it lists only statistics and awards,
  // then Awards, Statistics, Rules becomes Rules, Statistics, Awards. Debug comes last whatever
  // its rank.
  std::ranges::stable_sort(elements, {}, [this](const MeElement& element) {
    const bool isLast = element.Type == MeWindowElementType::Debug;
    return std::pair(isLast, GetRank(element.Type));
  });
  // Points to the previous entry's row, not to a separator, because AddRow() appends the row last.
  // It stays valid while the list grows, since the list holds shared pointers.
  const MeWindowElementSettings* rowAbove = nullptr;
  for (const MeElement& element : elements) {
    AddRow(element, rowAbove);
    rowAbove = _rows.back().get();
  }
  AddSeparator(MeWindowElementType::EmptySpace, DefaultOffset, /*isAvailable*/ {});
}

void MeElementsProvider::UpdateToast(ui::ToastController* toast) {
  for (const Row& row : _rows)
    if (row->GetPaneData) row->ContentSettings = row->GetPaneData(toast);
}

// --- entries

void MeElementsProvider::AddRow(const MeElement& element, const MeWindowElementSettings* rowAbove) {
  const Row row = GetSettings(element);
  // Only the entry directly above counts. If the configuration puts another row between two
  // members of a group, the second one starts a new block.
  const bool continuesGroup = rowAbove && row->HasGroup() && row->GroupId == rowAbove->GroupId;
  if (continuesGroup) {
    row->GroupOrder = rowAbove->GroupOrder + 1;
    // The separator shares the row's condition, so that a hidden row doesn't leave its line or
    // space behind.
    AddSeparator(MeWindowElementType::Divider, DividerHeight, row->GetControlAvailabilityFunc);
  } else if (const float height = GetSpaceAbove(*row, rowAbove); height != 0) {
    AddSeparator(MeWindowElementType::EmptySpace, height, row->GetControlAvailabilityFunc);
  }
  _rows.push_back(row);
  const bool hasPane = row->GetContentTemplateFunc != nullptr;
  const bool isFirstWithPane = hasPane && !_defaultElement;
  if (isFirstWithPane) _defaultElement = row;
}

MeElementsProvider::Row MeElementsProvider::GetSettings(const MeElement& element) const {
  auto row = std::make_shared<MeWindowElementSettings>();
  row->Name = "me_" + std::string(element.StatisticsAction);
  row->Type = element.Type;
  row->IsBig = element.IsBig;
  row->IsFixed = _isTablet && element.Type == MeWindowElementType::Avatars;
  row->GroupId = element.GroupId;
  row->ControlTemplate = GetControlTemplate(element);
  row->Height = element.IsBig ? BigButtonHeight : DefaultButtonHeight;
  row->LocalizationKeyTitle = element.LocalizationKeyTitle;
  row->ShowContentHeaderSeparator = element.NeedContentHeaderSeparator;
  row->CustomContentPadding = element.ContentPadding;
  row->GetPaneData = element.Pane.GetData;
  AddPressActions(*row, element);
  // The condition is evaluated at each call, so a row can appear or vanish without being created
  // again.
  row->GetControlAvailabilityFunc = [isAvailable = element.Pane.IsAvailable](const MeWindowElementModel&) {
    return !isAvailable || isAvailable();
  };
  // The rank doubles as the index of the type's resources. Types without a rank keep the default
  // picture and colours.
  if (const auto rank = GetRank(element.Type)) {
    const MeTabResources& resources = _settings.Resources[*rank].second;
    row->Sprite = resources.Image;
    row->SpriteColor = resources.SpriteColor;
    row->SpriteBackColor = resources.SpriteBackColor;
  }
  const MePane& pane = element.Pane;
  const auto& content =
      _isTablet && pane.ContentTemplateTablet.IsSet() ? pane.ContentTemplateTablet : pane.ContentTemplate;
  if (content.IsSet()) {
    // Set only if there is content, because AddRow() takes a non-empty function as the sign that
    // the row has a pane.
    row->GetContentTemplateFunc = [content](const MeWindowElementModel&) { return content; };
    row->LocalizationKeyContentTitle = element.LocalizationKeyTitle;
  }
  row->IsInteractable = content.IsSet() || element.OnDefaultAction;
  return row;
}

const engine::Template& MeElementsProvider::GetControlTemplate(const MeElement& element) const {
  const MeElementsTemplates& templates = _settings.Templates;
  // The pane's own template wins even for the types with a special button. The returned reference
  // may point into the element, so copy the template before the element is destroyed.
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

// Returns the height of the space above a row that doesn't continue a group.
float MeElementsProvider::GetSpaceAbove(const MeWindowElementSettings& row,
                                        const MeWindowElementSettings* rowAbove) const {
  // On a phone, Avatars, Awards and Settings in this order get 32, 8 and 24: the first row, a big
  // row below a big one, and the start of a group. For 0, AddRow() adds no separator.
  if (!rowAbove) return _isTablet ? FirstTabletOffset : FirstPhoneOffset;
  if (row.IsBig) return rowAbove->IsBig ? SmallOffset : 0;
  return row.HasGroup() ? DefaultOffset : 0;
}

void MeElementsProvider::AddSeparator(MeWindowElementType type, float height,
                                      std::function<bool(const MeWindowElementModel&)> isAvailable) {
  const MeElementsTemplates& templates = _settings.Templates;
  auto separator = std::make_shared<MeWindowElementSettings>();
  separator->Type = type;
  separator->Height = height;
  separator->ControlTemplate = type == MeWindowElementType::Divider ? templates.Divider : templates.Space;
  separator->GetControlAvailabilityFunc = std::move(isAvailable);
  _rows.push_back(std::move(separator));
}

// Returns the position of the type's first entry in the configuration, or nothing if it isn't
// listed.
std::optional<std::size_t> MeElementsProvider::GetRank(MeWindowElementType type) const {
  const auto& resources = _settings.Resources;
  const auto found =
      std::ranges::find_if(resources, [type](const auto& entry) { return entry.first == type; });
  if (found == resources.end()) return {};
  return static_cast<std::size_t>(found - resources.begin());
}

}  // namespace me
