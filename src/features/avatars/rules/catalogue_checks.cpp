// The format can't tell an empty list from none, so an empty one "is null".
#include "features/avatars/rules/catalogue_checks.h"

#include "base/text.h"

namespace avatars {

namespace {
struct Faults {
  std::string text;

  template <class... Values>
  void If(bool isSo, std::string_view pattern, Values... values) {
    if (isSo) text += (text.empty() ? "" : ",") + base::Format(pattern, values...);
  }
};

void CheckEntry(const AvatarsCatalogResponseAvatarModel& entry, Faults& faults) {
  faults.If(entry.avatar_id == 0, "avatar_id is 0");
  faults.If(entry.res.empty(), "res is null or empty");
}

void CheckEntry(const AvatarsCatalogResponseBasicAvatarModel& entry, Faults& faults) {
  CheckEntry(static_cast<const AvatarsCatalogResponseAvatarModel&>(entry), faults);
  faults.If(entry.rules.empty(), "rules is null");
  faults.If(entry.rules.size() > 1, "more than one rule");
  faults.If(entry.rules.size() == 1 && entry.rules.begin()->second == 0, "rule value is 0");
}

template <class Entry>
Faults CheckCatalogue(const AvatarsCatalogResponseModel<Entry>& catalogue) {
  const auto& [cdn, models] = catalogue;
  Faults faults;
  faults.If(cdn.empty(), "cdn is null");
  faults.If(!cdn.empty() && std::ranges::all_of(cdn, &std::string::empty), "no valid cdn");
  for (std::size_t i = 0; i < models.size(); ++i) {
    CheckEntry(models[i], faults);
    for (std::size_t j = i + 1; j < models.size(); ++j)
      faults.If(models[i].avatar_id == models[j].avatar_id, "models {0} and {1} have same avatar_id", i, j);
  }
  return faults;
}
}  // namespace

std::string FaultsOf(const AvatarsCatalogResponseBasicModel& catalogue) {
  Faults faults = CheckCatalogue(catalogue);
  if (!faults.text.empty()) return faults.text;
  const auto& models = catalogue.models;
  for (std::size_t i = 0; i < models.size(); ++i)
    faults.If(models[i].RuleType() != models[0].RuleType(), "model {0} has wrong rule type", i);
  for (std::size_t i = 0; i < models.size(); ++i)
    for (std::size_t j = i + 1; j < models.size(); ++j)
      faults.If(models[i].order == models[j].order, "models {0} and {1} have same order", i, j);
  return faults.text;
}

std::string FaultsOf(const AvatarsCatalogResponseSpecialModel& catalogue) {
  return CheckCatalogue(catalogue).text;
}

std::string FaultsOf(const AvatarsCatalogResponseGeneralModel& catalogue) {
  return CheckCatalogue(catalogue).text;
}

}  // namespace avatars
