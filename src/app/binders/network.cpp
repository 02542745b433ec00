// Creates the core game's services that communicate with servers. Features create their own.
#include "app/binders/binders.h"

#include "app/sudoku_project_context.h"
#include "base/terms/constants.h"
#include "base/vdr/vdr_package_parser.h"
#include "content/delivery/resources_provider.h"
#include "content/network/network.h"
#include "content/network/server_addresses.h"
#include "game/flow/absence/network_manager.h"
#include "platform/services/vard_app_controller.h"
#include "platform/simulated_device/simulated_device.h"
#include "servers/frame/built_in_servers.h"
#include "ui/texts/fonts_controller.h"
#include "ui/windows/additional_windows_manager.h"

namespace app {

namespace {
// Apart from Version(), the getters pass the call on to the controller or the language listener
// and cache nothing, so both must outlive this object.
class Application final : public content::IApplication {
 public:
  Application(platform::VardAppController& controller, const ui::ILocalizationListener& language)
      : _controller(controller), _language(language) {
    _scope.Listen(controller.SessionStateChanged, [this](platform::VardSessionState state) {
      using enum platform::VardSessionState;
      // Started and merged give true, other states give false. Repeats aren't filtered: started
      // followed by merged invokes the signal twice with true.
      SessionChanged.Invoke(state == started || state == merged);
    });
  }
  std::string Eaid() const override { return _controller.Eaid(); }
  std::string Euid() const override { return _controller.Euid(); }
  std::string Version() const override { return std::string(base::ModuleConstants::Version); }
  std::string LanguageCode() const override { return _language.GetLanguageCode(); }

 private:
  const platform::VardAppController& _controller;
  const ui::ILocalizationListener& _language;
  base::Scope _scope;
};

// Provides downloaded font packages. Deletes damaged ones, so that they are downloaded again.
class FontPackages final : public ui::IFontPackages {
 public:
  FontPackages(engine::Engine& engine, content::ResourcesProvider& resources)
      : _resources(resources), _tasks(engine) {}

  // Returns nothing if the package isn't cached, has no path or can't be parsed. The last case
  // also invalidates the cached resource, so this lookup can change the cache.
  std::optional<base::Path> GetResourcePath(const std::string& id) override {
    if (!_resources.IsResourceCached(id)) return std::nullopt;
    const auto packagePath = _resources.GetResourcePath(id);
    return packagePath && RemoveIfInvalid(id, *packagePath) ? packagePath : std::nullopt;
  }
  void Download(const std::string& id, std::function<void()> whenDone) override {
    // Keeps its own id and callback, because the download can finish after Download() has
    // returned. It also captures this, so the object must still exist by then.
    const auto onDownloaded = [this, id, whenDone = std::move(whenDone)](const base::Path& path) {
      // A damaged package is dropped without calling whenDone, so callers can't count on being
      // called back. The callback goes through _tasks instead of running inside the provider's own
      // notification.
      if (RemoveIfInvalid(id, path)) _tasks.CallAfter(0, whenDone);
    };
    _resources.GetResourcePathAsync(id, {.OnSuccess = onDownloaded, .OnRetrySuccess = onDownloaded});
  }

 private:
  // Returns true if the package can be used, not if it was removed.
  bool RemoveIfInvalid(const std::string& id, const base::Path& path) {
    const bool isValid = base::VDRPackageParser().Initialize(path);
    if (!isValid) _resources.InvalidateResource(id);
    return isValid;
  }

  content::ResourcesProvider& _resources;
  core::Tasks _tasks;
};

// The content server's address and timeouts.
using ContentDeliveryLink = std::shared_ptr<content::VGASServerLink>;
}  // namespace

// Chooses between servers built into the game and a real one. Must run before BindContentDelivery
// and BindServerLinks, which read the ServerAddresses bound here.
void BindServers(Binding& project) {
  const StartOptions& options = project.Get<StartOptions>();
  if (options.isOffline) project.engine.GetDevice().reachability = engine::Reachability::None;
  const bool usesSimulatedServers = options.server.empty();
  const auto& addresses =
      project.Bind<content::ServerAddresses>(usesSimulatedServers ? content::BuiltInRoot : options.server);
  if (!usesSimulatedServers) {
    project.engine.GetWeb().SetTransport(engine::MakeCurlTransport(project.engine, addresses.Root + "/"));
    return;
  }
  const engine::EngineSettings& settings = project.engine.Settings();
  // The servers' state lies beside the game's own files: with data folder /d it is /d/servers,
  // while BindFolders uses /d/files. The served folder is a sibling of the assets: /a/assets gives
  // /a/served.
  project.Bind<servers::BuiltInServers>(
      project.engine, servers::Servers::Settings{
                          .root = addresses.Root,
                          .stateFolder = settings.dataFolder / "servers",
                          .servedFolder = settings.assetsFolder.parent_path() / "served",
                          .serviceSettings = project.Get<platform::SimulatedDevice>().Script().Server});
}

// Must run after BindServers and BindFolders, and before BindFonts, which gets the IFontPackages
// bound at the end.
void BindContentDelivery(Binding& project) {
  const auto& application = project.services.Bind<content::IApplication>(std::make_unique<Application>(
      project.Get<platform::VardAppController>(), project.Get<ui::ILocalizationListener>()));
  // The shared pointer itself is bound, so that BindServerLinks can hand the same link to
  // ServerSettings.
  const auto& serverLink = project.Bind<ContentDeliveryLink>(
      std::make_shared<content::VGASServerLink>(project.Get<content::ServerAddresses>().ContentDelivery));
  const auto& requestHeaders =
      project.Bind<content::DefaultRequestsHeadersProvider>(application, project.engine.GetDevice());
  auto& resources = project.Bind<content::ResourcesProvider>(content::ResourcesProvider::Services{
      .host = project.Get<SudokuProjectContext>(),
      .link = *serverLink,
      .headers = requestHeaders,
      .persistentFolder = project.Get<core::ApplicationFolders>().PersistentDirectory()});
  project.services.Bind<ui::IFontPackages>(std::make_unique<FontPackages>(project.engine, resources));
}

// The windows manager is dereferenced right away, so BindMainWindows must have set it.
// IApplication comes from BindContentDelivery.
void BindUploads(Binding& project) {
  project.services.BindWithImplementation<game::IFileUploader>(std::make_unique<game::NetworkManager>(
      *project.Get<ui::AdditionalWindowsManagerProvider>().WindowsManager,
      project.Get<content::IApplication>()));
}

void BindWebRequests(Binding& project) {
  project.services.Bind<content::IWebRequestProvider>(std::make_unique<content::EngineWebRequestProvider>(
      project.Get<SudokuProjectContext>(), /*useGzipCompression*/ true));
}

void BindNetwork(Binding& project) {
  project.Bind<content::ENetwork>(project.engine);
}

// Init is a static call, so the links go to ServerSettings and not into the project. BindServers
// and BindContentDelivery must run first.
void BindServerLinks(Binding& project) {
  content::ServerSettings::Init(
      {std::make_shared<content::TournamentsServerLink>(project.Get<content::ServerAddresses>().Tournaments),
       project.Get<ContentDeliveryLink>()});
}

}  // namespace app
