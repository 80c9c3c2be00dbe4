#pragma once
#include <boost/describe/class.hpp>
#include <string>
#include <typeinfo>
#include <vector>

#include "engine/scene/templates.h"

namespace debug {

struct UiLayoutAssetModel {
  std::string id;  // the type's full name: "debug::DebugToolsView"
  std::string layoutAsset;
};
BOOST_DESCRIBE_STRUCT(UiLayoutAssetModel, (), (id, layoutAsset))

// The resource of the same name.
struct UiLayoutAssetModelsRepository {
  std::vector<UiLayoutAssetModel> models;
};
BOOST_DESCRIBE_STRUCT(UiLayoutAssetModelsRepository, (), (models))

// Finds the template that shows a type, for tools that show anything.
class UiLayoutAssetLoader {
 public:
  UiLayoutAssetLoader();
  static UiLayoutAssetLoader& Instance();

  // None, and a warning, if nobody has listed it.
  engine::Template LoadAsset(const std::type_info& type) const;
  template <class T>
  engine::Template LoadAsset() const {
    return LoadAsset(typeid(T));
  }

 private:
  UiLayoutAssetModelsRepository repository_;
};

}  // namespace debug
