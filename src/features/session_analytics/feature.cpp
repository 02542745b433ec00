/*
 * Registers SessionAnalytics with the app controller, settings and device it needs.
 * SessionAnalytics keeps references to them, so they must outlive it.
 */
#include "features/session_analytics/feature.h"

#include "features/session_analytics/session_analytics.h"

namespace session_analytics {

void Bind(core::Binding& project) {
  project.Bind<SessionAnalytics>(SessionAnalytics::Services{project.Get<platform::VardAppController>(),
                                                            project.Get<base::ISettings>(),
                                                            project.engine.GetDevice()});
}

}  // namespace session_analytics
