#include "ui/tech_art_proxy.h"

#include "base/context.h"

namespace ui {

ITechArtProxy* TechArtProxy::Instance() { return base::Context::Current().Find<ITechArtProxy>(); }

void TechArtProxy::SetInstance(std::shared_ptr<ITechArtProxy> proxy) { base::Context::Current().Set(std::move(proxy)); }

}  // namespace ui
