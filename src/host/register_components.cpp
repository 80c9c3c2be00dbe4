/*
 * Passes the engine's table of component types through one function of each room and adds the
 * host's own component at the end. Program calls this before it instantiates the first scene,
 * whose template needs the names.
 */
#include "host/register_components.h"

#include "ads/register_components.h"
#include "analytics/register_components.h"
#include "campaigns/register_components.h"
#include "debug/register_components.h"
#include "device/register_components.h"
#include "engine/scene/component_types.h"
#include "host/application.h"
#include "leaderboards/register_components.h"
#include "liveops/register_components.h"
#include "meta/register_components.h"
#include "sdk/register_components.h"
#include "support/register_components.h"
#include "table/register_components.h"
#include "ui/register_components.h"

namespace host {

void RegisterComponents(engine::ComponentTypes& types) {
  sdk::RegisterComponents(types);
  ui::RegisterComponents(types);
  analytics::RegisterComponents(types);
  liveops::RegisterComponents(types);
  device::RegisterComponents(types);
  support::RegisterComponents(types);
  ads::RegisterComponents(types);
  campaigns::RegisterComponents(types);
  meta::RegisterComponents(types);
  leaderboards::RegisterComponents(types);
  table::RegisterComponents(types);
  debug::RegisterComponents(types);
  // A template finds the class by this text, so renaming it here means renaming it in the
  // templates, which no compiler checks.
  types.Add<Application>("host.Application");
}

}  // namespace host
