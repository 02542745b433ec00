/*
 * Tests a container that finds and starts services across several contexts: one for the project
 * and others for scenes, which have to be registered with the global context. A service is bound,
 * started when its context is initialized and its dependencies are ready, and counts as ready only
 * after SetInitialized. That last step releases the dependent services and the callbacks. Every
 * test creates its ProjectContext before it uses the global context, and the logs show the order
 * of events.
 */
#include <gtest/gtest.h>

#include "core/services/attached_context.h"
#include "core/services/project_context.h"

namespace core {
namespace {

// Starting only writes to the log. The test calls SetInitialized itself, so it can look at the
// state between the start and the readiness of a service.
struct LoggingService : EInitializeBase {
  explicit LoggingService(std::string& log, std::string name) : _log(log), _name(std::move(name)) {}
  ~LoggingService() override { _log += "~" + _name + " "; }
  void OnInitialize() override { _log += "start" + _name + " "; }
  using EInitializeBase::SetInitialized;

 private:
  // The log must outlive the service, whose destructor still writes to it.
  std::string& _log;
  std::string _name;
};
struct StorageService : LoggingService {
  explicit StorageService(std::string& log) : LoggingService(log, "StorageService") {}
};
struct IStatisticsService {
  virtual ~IStatisticsService() = default;
};
struct StatisticsService : IStatisticsService, LoggingService {
  explicit StatisticsService(std::string& log) : LoggingService(log, "StatisticsService") {}
  std::vector<TypeKey> Dependencies() const override { return Types<StorageService>(); }
};

TEST(Container, StartsAServiceAfterTheOneThatItDependsOn) {
  std::string log;
  ProjectContext project;
  ContextBase scene(ProjectContext::GetGlobalContext());
  ProjectContext::GetGlobalContext().RegisterContext(scene);
  project.Services().Bind(std::make_unique<StatisticsService>(log));
  // The service that the project's one depends on doesn't exist yet, so nothing starts here.
  project.Services().Initialize();
  StorageService& storage = scene.Bind(std::make_unique<StorageService>(log));
  // Storage is bound, but its scene isn't initialized.
  EXPECT_EQ(log, "");
  scene.Initialize();
  EXPECT_EQ(log, "startStorageService ");
  // The start of storage wasn't enough: the dependent service in the other context waits for this
  // call.
  storage.SetInitialized();
  EXPECT_EQ(log, "startStorageService startStatisticsService ");
}

TEST(Container, CallsACallbackWhenAllItsServicesAreInitialized) {
  std::string log, calls;
  ProjectContext project;
  const auto bothReady =
      ProjectContext::AddCallback([&](IStatisticsService&, StorageService&) { calls += "both ready, "; });
  auto cancelled = ProjectContext::AddCallback([&](StatisticsService&) { calls += "cancelled, "; });
  StorageService& storage = project.Services().Bind(std::make_unique<StorageService>(log));
  // Binds one object under its interface and its own type, so callbacks that ask for either type
  // find it.
  StatisticsService& statistics =
      project.Services().BindWithImplementation<IStatisticsService>(std::make_unique<StatisticsService>(log));
  project.Services().Initialize();
  storage.SetInitialized();
  EXPECT_EQ(calls, "");
  // Storage is ready but statistics isn't, so this callback has not run yet and now never will.
  cancelled.Dispose();
  statistics.SetInitialized();
  EXPECT_EQ(calls, "both ready, ");
  // The service is ready already, so the callback runs within AddCallback.
  const auto lateCallback = ProjectContext::AddCallback([&](StatisticsService&) { calls += "immediate"; });
  EXPECT_EQ(calls, "both ready, immediate");
  EXPECT_THROW(statistics.SetInitialized(), EMultipleInitializationException);
}

TEST(Container, DestroysTheServicesOfASceneBeforeThoseOfTheProject) {
  std::string log;
  {
    ProjectContext project;
    // Declared after the project, so it is destroyed first. That statistics depends on storage
    // doesn't change this order.
    ContextBase scene(ProjectContext::GetGlobalContext());
    ProjectContext::GetGlobalContext().RegisterContext(scene);
    project.Services().Bind(std::make_unique<StatisticsService>(log));
    scene.Bind(std::make_unique<StorageService>(log));
  }
  EXPECT_EQ(log, "~StorageService ~StatisticsService ");
}

TEST(Container, ForgetsTheServicesOfADestroyedScene) {
  ProjectContext project;
  project.Services().Initialize();
  int callsWithBothServices = 0;
  base::Subscription subscription =
      ProjectContext::AddCallback([&](std::string&, int&) { ++callsWithBothServices; });
  {
    ContextBase scene(ProjectContext::GetGlobalContext());
    // Bound before the scene is registered, and still found afterwards.
    scene.Bind(std::make_unique<std::string>("scene"));
    ProjectContext::GetGlobalContext().RegisterContext(scene);
    EXPECT_EQ(*ProjectContext::GetInstance<std::string>(), "scene");
  }
  // The destructor of the scene has removed it from the global context without an explicit call.
  EXPECT_EQ(ProjectContext::GetInstance<std::string>(), nullptr);
  // Only one of the two types exists now. The string of the destroyed scene must not count as the
  // other.
  project.Services().Bind(std::make_unique<int>(1));
  EXPECT_EQ(callsWithBothServices, 0);
  project.Services().Bind(std::make_unique<std::string>("project"));
  EXPECT_EQ(callsWithBothServices, 1);
}

TEST(Container, CreatesAServiceAsSoonAsItsArgumentExists) {
  struct Profile {};
  struct IAds {
    virtual ~IAds() = default;
  };
  struct Ads : IAds {
    explicit Ads(Profile& profile) : profile(profile) {}
    Profile& profile;
  };
  ProjectContext project;
  std::string boundTypes;
  auto subscription = ProjectContext::GetGlobalContext().TypeBound.Subscribe(
      [&](TypeKey type) { boundTypes += type.ShortName() + " "; });
  // The parameter of the function tells the container what to wait for, here a Profile.
  project.Services().BindConstructed<IAds>([](Profile& profile) { return std::make_unique<Ads>(profile); });
  EXPECT_EQ(ProjectContext::GetInstance<Ads>(), nullptr);
  // Creates the waiting service within this call.
  Profile& profile = project.Services().Bind(std::make_unique<Profile>());
  ASSERT_NE(ProjectContext::GetInstance<IAds>(), nullptr);
  EXPECT_EQ(&ProjectContext::GetInstance<Ads>()->profile, &profile);
  // The new service is announced under its interface first and then under its own type, both after
  // the Profile that made it possible.
  EXPECT_EQ(boundTypes, "Profile IAds Ads ");
}

TEST(Container, DisposesOfAServiceBeforeItsMembersAreDestroyed) {
  struct Member {
    std::string& log;
    std::string owner;
    ~Member() { log += "~" + owner + " "; }
  };
  struct Helper final : base::DisposableObject {
    explicit Helper(std::string& log) : member{log, "helper"} {
      // Uses a member, so it has to run before the members are destroyed.
      AddDisposable([this] { member.log += "dispose " + member.owner + " "; });
    }
    Member member;
  };
  struct Service final : base::DisposableObject {
    explicit Service(std::string& log) : member{log, "service"} {
      // Added before the service's own callback, and therefore disposed of first.
      AddDisposable(std::make_unique<Helper>(log));
      AddDisposable([this] { member.log += "dispose " + member.owner + " "; });
    }
    Member member;
  };
  std::string log;
  {
    ProjectContext project;
    project.Services().Bind(std::make_unique<Service>(log));
  }
  // Disposal comes first, in the order of adding. Then the service's member is destroyed, and last
  // the helper, because the base class owns it and a base is destroyed after the members of the
  // derived class.
  EXPECT_EQ(log, "dispose helper dispose service ~service ~helper ");
}

TEST(Container, CreatesALazyServiceWhenItIsFirstUsed) {
  ProjectContext project;
  int createdServices = 0;
  project.Services().BindLazy<std::string>([&] {
    ++createdServices;
    return std::make_unique<std::string>("late");
  });
  EXPECT_EQ(createdServices, 0);
  // Two lookups return the same object, so the function runs once.
  EXPECT_EQ(ProjectContext::GetInstance<std::string>(), ProjectContext::GetInstance<std::string>());
  EXPECT_EQ(createdServices, 1);
  // A type can have only one instance within a context, and the lazy one counts.
  EXPECT_THROW(project.Services().Bind(std::make_unique<std::string>()), EMultipleInstanceException);
  project.Services().Initialize();
  project.Services().Unload();
  // Unload also drops the function, or this lookup would create the string again.
  EXPECT_EQ(ProjectContext::GetInstance<std::string>(), nullptr);
}

TEST(Container, PrefersAServiceOfTheProjectToThatOfAScene) {
  ProjectContext project;
  ContextBase scene(ProjectContext::GetGlobalContext());
  ProjectContext::GetGlobalContext().RegisterContext(scene);
  // The scene's string is bound first, so the project's doesn't win by being earlier. Two contexts
  // may hold the same type.
  scene.Bind(std::make_unique<std::string>("scene"));
  project.Services().Bind(std::make_unique<std::string>("project"));
  EXPECT_EQ(ProjectContext::Get<std::string>(), "project");
}

TEST(Container, RejectsASceneThatIsAlreadyRegistered) {
  ProjectContext project;
  ContextBase scene(ProjectContext::GetGlobalContext());
  ProjectContext::GetGlobalContext().RegisterContext(scene);
  EXPECT_THROW(ProjectContext::GetGlobalContext().RegisterContext(scene), EMultipleContextException);
}

TEST(Container, AnAttachedContextWaitsForItsDependenciesAndEndsWithItsScene) {
  // The attached context is itself a service of the scene. InitContainer fills it only when its
  // dependencies are ready.
  struct ContextThatNeedsStorage final : AttachedContext {
    std::vector<TypeKey> Dependencies() const override { return Types<StorageService>(); }
    void InitContainer() override { Services().Bind(std::make_unique<int>(7)); }
  };
  std::string log;
  ProjectContext project;
  StorageService& storage = project.Services().Bind(std::make_unique<StorageService>(log));
  ContextBase scene(ProjectContext::GetGlobalContext());
  scene.Bind(std::make_unique<ContextThatNeedsStorage>());
  scene.Initialize();
  // The scene is initialized, but storage in the project isn't ready, so the number isn't bound
  // yet.
  EXPECT_EQ(ProjectContext::GetInstance<int>(), nullptr);
  storage.SetInitialized();
  EXPECT_EQ(ProjectContext::Get<int>(), 7);
  // Unloading the scene takes the attached context and its number along, while the project lives
  // on.
  scene.Unload();
  EXPECT_EQ(ProjectContext::GetInstance<int>(), nullptr);
}

}  // namespace
}  // namespace core
