#include "features/events/screens/events_banners_adapter.h"

#include <algorithm>

#include "engine/scene/fields.h"
#include "engine/scene/node.h"
#include "features/events/event_instance.h"
#include "features/events/events_processor.h"

namespace events {

namespace {
std::vector<std::shared_ptr<EventInstance>> EventsWithBanners(const EventsController& framework) {
  std::vector<std::shared_ptr<EventInstance>> eventsWithBanners;
  for (const EventModule* module : framework.Processor().EnabledModules())
    for (const auto& event : module->Instances())
      if (event->CanShowBanner()) eventsWithBanners.push_back(event);
  std::ranges::stable_sort(eventsWithBanners, {}, &EventInstance::StartDate);
  return eventsWithBanners;
}
}  // namespace

void EventsBannersAdapter::Describe(engine::Fields& fields) {
  fields("holder", _holderTemplate);
}

void EventsBannersAdapter::Initialize(const menu::BannerContext& context) {
  _data = context.Data;
  _container = context.Content;
}

void EventsBannersAdapter::InitHide() {
  for (EventBannerHolder* holder : GetAllBanners()) holder->InitHide();
}

void EventsBannersAdapter::Show() {
  EventsController* framework = EventsController::Instance();
  if (!framework || !framework->IsInitialized() || _isShown) return;
  _isShown = true;
  _requestSubscriptions.Listen(framework->BannerRequestShow,
                               [this](EventInstance& event) { ShowBanner(event); });
  _requestSubscriptions.Listen(framework->BannerRequestHide,
                               [this](const EventInstance& event) { HideBanner(event); });
  DestroyOutdatedBanners();
  const auto tryShowBanner = [this](EventInstance& event) {
    if (event.CanShowBanner()) ShowBanner(event);
  };
  for (const auto& event : EventsWithBanners(*framework)) base::CatchExceptions(tryShowBanner)(*event);
}

void EventsBannersAdapter::DestroyOutdatedBanners() {
  for (const Banner& banner : std::vector(_banners))
    if (banner.view && !banner.event->CanShowBanner()) banner.holder->DoDestroy();
}

void EventsBannersAdapter::Hide() {
  _isShown = false;
  _requestSubscriptions.Clear();
  for (EventBannerHolder* holder : GetAllBanners()) {
    holder->node().SetActive(false);
    BannerHidden.Invoke(*holder);
  }
}

void EventsBannersAdapter::SetMenuAcceptsTaps(bool acceptsTaps) {
  if (acceptsTaps && !_isShown) return;
  _menuAcceptsTaps = acceptsTaps;
  for (const Banner& banner : std::vector(_banners)) {
    if (!banner.view) continue;
    if (acceptsTaps)
      banner.view->Subscribe();
    else
      banner.view->Unsubscribe();
  }
}

std::vector<EventBannerHolder*> EventsBannersAdapter::GetAllBanners() const {
  std::vector<EventBannerHolder*> holders;
  for (const Banner& banner : _banners)
    if (banner.holder) holders.push_back(banner.holder.Get());
  return holders;
}

menu::BannerBase* EventsBannersAdapter::GetTargetBanner() {
  const auto holders = GetAllBanners();
  return holders.empty() ? nullptr : holders.back();
}

// --- creating, showing and removing a banner

EventsBannersAdapter::Banner EventsBannersAdapter::Find(const EventInstance& event) const {
  for (const Banner& banner : _banners)
    if (banner.view && banner.event == &event) return banner;
  return {};
}

// Showing the banner can end the event. HideBanner() is then called before this function returns.
void EventsBannersAdapter::ShowBanner(EventInstance& event) {
  Banner banner = Find(event);
  if (!banner.view) banner = CreateBanner(event);
  if (!banner.view) return;
  banner.holder->node().SetActive(true);
  const bool ignoresTapsUntilShown = _menuAcceptsTaps && !banner.view->IsSubscribed();
  banner.holder->SetAcceptsInput(!ignoresTapsUntilShown);
  const auto onShown = [this, banner] {
    if (banner.holder) banner.holder->SetAcceptsInput(true);
    if (banner.view && _menuAcceptsTaps) banner.view->Subscribe();
  };
  banner.view->Show(WhileAlive(onShown));
  if (banner.holder) BannerShown.Invoke(*banner.holder);
}

EventsBannersAdapter::Banner EventsBannersAdapter::CreateBanner(EventInstance& event) {
  const engine::Template layout = event.BannerView();
  if (!layout.IsSet()) return {};
  EventBannerHolder& holder = CreateHolder(event);
  try {
    engine::Node& bannerNode = layout.Make(holder.ContentParent());
    bannerNode.SetAnchors({{0, 0}, {1, 1}});
    bannerNode.SetSizeDelta({0, 0});
    bannerNode.SetPosition({0, 0});
    const base::Ref view(bannerNode.GetInChildren<EventBannerBase>());
    view->Configure(holder, event.shared_from_this());
    _banners.push_back({&event, holder, view});
    UpdateFocusPriorities();
    return _banners.back();
  } catch (...) {
    holder.DoDestroy();
    throw;
  }
}

EventBannerHolder& EventsBannersAdapter::CreateHolder(const EventInstance& event) {
  auto& holder = _holderTemplate.Make<EventBannerHolder>(*_container);
  holder.Data = _data;
  holder.StartDate = event.StartDate();
  holder.EventType = event.EventType();
  const auto onDestroyed = [this, &holder] {
    std::erase_if(_banners, [&](const Banner& banner) { return banner.holder == &holder; });
    BannerHidden.Invoke(holder);
  };
  holder.Listen(holder.BannerDestroyed, WhileAlive(onDestroyed));
  return holder;
}

// The menu scrolls to the banner with the lowest FocusPriority, so give the lowest value to the newest event.
void EventsBannersAdapter::UpdateFocusPriorities() {
  std::vector<EventBannerHolder*> newestFirst = GetAllBanners();
  std::ranges::reverse(newestFirst);
  std::ranges::stable_sort(newestFirst, std::greater(), &EventBannerHolder::StartDate);
  std::uint32_t focusPriority = _data.FocusPriority;
  for (EventBannerHolder* holder : newestFirst) holder->Data.FocusPriority = focusPriority++;
}

void EventsBannersAdapter::HideBanner(const EventInstance& event) {
  const Banner hiddenBanner = Find(event);
  if (!hiddenBanner.view) return;
  for (Banner& banner : _banners)
    if (banner.event == &event) banner.view = {};
  hiddenBanner.view->Unsubscribe();
  hiddenBanner.view->Hide([hiddenBanner] {
    if (hiddenBanner.view) hiddenBanner.holder->DoDestroy();
  });
}

}  // namespace events
