#include "ui/texts/additional_providers_manager.h"

#include <algorithm>

namespace ui {

static auto HasNames(std::string_view type, std::string_view name) {
  return
      [=](const auto& provider) { return provider->ProviderName == type && provider->InternalName == name; };
}

bool AdditionalProvidersManager::AddProvider(std::unique_ptr<Provider> provider) {
  if (!provider || HasProvider(provider->ProviderName, provider->InternalName)) return false;
  _types.insert(provider->ProviderName);
  _providers.push_back(std::move(provider));
  return true;
}

bool AdditionalProvidersManager::TryRemoveProvider(std::string_view type) {
  const auto knownType = _types.find(type);
  if (knownType == _types.end()) return false;
  std::erase_if(_providers, [&](const auto& provider) { return provider->ProviderName == *knownType; });
  _types.erase(knownType);
  return true;
}

bool AdditionalProvidersManager::TryRemoveProvider(std::string_view type, std::string_view providerName) {
  return std::erase_if(_providers, HasNames(type, providerName)) > 0;
}

bool AdditionalProvidersManager::HasProvider(std::string_view type, std::string_view providerName) const {
  return std::ranges::any_of(_providers, HasNames(type, providerName));
}

void AdditionalProvidersManager::SetLanguageCode(std::string_view languageCode) {
  for (const auto& provider : _providers) provider->SetActualLocalization(languageCode);
}

const std::string* AdditionalProvidersManager::TryGetValueByKey(std::string_view key,
                                                                std::string_view type) const {
  for (const auto& provider : _providers) {
    if (provider->ProviderName != type) continue;
    if (const std::string* text = provider->TryGetValue(key)) return text;
  }
  return nullptr;
}

const std::string* AdditionalProvidersManager::TryGetValueByKey(std::string_view key) const {
  const Provider* bestProvider = nullptr;
  const std::string* bestText = nullptr;
  for (const auto& provider : _providers) {
    if (bestProvider && provider->ProviderPriority <= bestProvider->ProviderPriority) continue;
    const std::string* text = provider->TryGetValue(key);
    if (!text) continue;
    bestProvider = provider.get();
    bestText = text;
  }
  return bestText;
}

}  // namespace ui
