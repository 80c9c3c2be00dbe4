/*
 * Turns one debug method into rows. A drawer makes its own; a method with parameters gets a title,
 * a field for each and an Execute button; one without becomes a button or shows its value. Fields
 * write straight into the shared method, which is how input outlives the rows.
 */
#include "debug/rows.h"
#include "debug/tools/debug_tools_view.h"
#include "foundation/logger_factory.h"

namespace debug {
namespace {

// Logs what a method throws, such as a date that can't be parsed, so that it doesn't leave the
// button's click.
void Execute(const DebugMethod& method) {
  try {
    method.run(method);
  } catch (const std::exception& error) {
    foundation::Log::Error("Error executing " + method.name + ": " + error.what());
  }
}

// Keeps in the method what is filled in.
Row CreateField(const std::shared_ptr<DebugMethod>& method, DebugMethod::Parameter& parameter) {
  const auto& name = parameter.name;
  // Holding the shared pointer keeps the parameter's reference valid, as long as the method's list
  // of parameters doesn't change.
  const auto keep = [method, &parameter](auto value) { parameter.value = std::move(value); };
  // Index 0 is std::monostate, meaning nothing was filled in, so the example supplies both the
  // type and the first text.
  const auto shown = parameter.value.index() ? parameter.value : parameter.example;
  if (const auto* value = std::get_if<std::int32_t>(&shown)) return Number(name, std::to_string(*value), keep);
  if (const auto* value = std::get_if<float>(&shown))
    return Number<float>(name, base::NumberText(*value), keep, ContentType::DecimalNumber);
  if (const auto* value = std::get_if<bool>(&shown)) return Toggle(name, *value, keep);
  if (const auto* value = std::get_if<std::string>(&shown))
    return std::make_shared<ui::elements::InputField>(name, ContentType::Standard, *value, keep);
  return Text(name + ": Unsupported (" + parameter.typeName + ")");
}

}  // namespace

Elements RenderDebugMethod(const std::shared_ptr<DebugMethod>& method) {
  // Has to come first, since such a method has no run.
  if (method->customDrawer) return method->customDrawer();
  if (!method->parameters.empty()) {
    Elements rows{Text(method->name)};
    for (auto& parameter : method->parameters) rows.push_back(CreateField(method, parameter));
    rows.push_back(Button("Execute", [method] { Execute(*method); }));
    return rows;
  }
  if (method->gives == DebugMethod::Gives::Nothing) return {Button(method->name, [method] { method->run(*method); })};
  // The method is called while its rows are built, so what is shown is the value at that moment.
  const auto value = method->run(*method);
  if (method->gives == DebugMethod::Gives::Bool) return {Toggle(method->name, std::get<bool>(value), {})};
  return {Copyable(method->name + ": {0}", std::get<std::string>(value))};
}

}  // namespace debug
