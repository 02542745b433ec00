#include "ui/texts/additional_providers_manager.h"

#include <algorithm>

namespace ui {

static auto HasNames(std::string_view type, std::string_view name) {
  return
      [=](const auto* provider) { return provider->ProviderName == type && provider->InternalName == name; };
}

bool AdditionalProvidersManager::AddProvider(std::unique_ptr<Provider> provider) {
  if (!provider || HasProvider(provider->ProviderName, provider->InternalName)) return false;
  const auto lowerPriority = std::ranges::upper_bound(_providers, provider->ProviderPriority, std::greater(),
                                                      &Provider::ProviderPriority);
  _providers.insert(lowerPriority, provider.get());
  _additionalProviders[provider->ProviderName].push_back(std::move(provider));
  return true;
}

bool AdditionalProvidersManager::TryRemoveProvider(std::string_view type) {
  const auto group = _additionalProviders.find(type);
  if (group == _additionalProviders.end()) return false;
  std::erase_if(_providers, [&](const Provider* provider) { return provider->ProviderName == group->first; });
  _additionalProviders.erase(group);
  return true;
}

bool AdditionalProvidersManager::TryRemoveProvider(std::string_view type, std::string_view providerName) {
  const auto provider = std::ranges::find_if(_providers, HasNames(type, providerName));
  if (provider == _providers.end()) return false;
  std::erase_if(_additionalProviders.find(type)->second,
                [&](const auto& owner) { return owner.get() == *provider; });
  _providers.erase(provider);
  return true;
}

bool AdditionalProvidersManager::HasProvider(std::string_view type, std::string_view providerName) const {
  return std::ranges::any_of(_providers, HasNames(type, providerName));
}

void AdditionalProvidersManager::SetLanguageCode(std::string_view languageCode) {
  for (Provider* provider : _providers) provider->SetActualLocalization(languageCode);
}

const std::string* AdditionalProvidersManager::TryGetValueByKey(std::string_view key,
                                                                std::string_view type) const {
  const auto group = _additionalProviders.find(type);
  if (group == _additionalProviders.end()) return nullptr;
  for (const auto& provider : group->second)
    if (const std::string* text = provider->TryGetValue(key)) return text;
  return nullptr;
}

const std::string* AdditionalProvidersManager::TryGetValueByKey(std::string_view key) const {
  for (const Provider* provider : _providers)
    if (const std::string* text = provider->TryGetValue(key)) return text;
  return nullptr;
}

}  // namespace ui
