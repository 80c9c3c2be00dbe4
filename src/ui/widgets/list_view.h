#pragma once
#include <algorithm>
#include <utility>
#include <vector>

#include "engine/scene/templates.h"

namespace ui {

// A row of a list: the component on its template, which shows one item.
template <class TModel>
class ListViewCell : public engine::Component {
 public:
  int Index() const { return index_; }
  const TModel& Model() const { return model_; }
  // Until it has shown its first item.
  bool InitialModelUpdate() const { return initialModelUpdate_; }

  void SetModel(int index, TModel model) {
    index_ = index;
    model_ = std::move(model);
    ModelUpdated();
    initialModelUpdate_ = false;
  }

 protected:
  virtual void ModelUpdated() {}

 private:
  int index_ = 0;
  TModel model_{};
  bool initialModelUpdate_ = true;
};

// Fills a layout with one cell for each item. The layout is its own: whatever else lies there goes.
template <class TCell, class TModel>
class SimpleListView {
 public:
  engine::Ref<engine::SceneObject> content;
  engine::Template cellTemplate;

  virtual ~SimpleListView() = default;

  // One more, after those that are there.
  virtual TCell& CreateCell() { return Instantiate(cellTemplate, *content).template Get<TCell>(); }
  void Clear() {
    content->DestroyChildren();
    cells_.clear();
  }
  void SetItems(std::vector<TModel> items) {
    Clear();
    items_ = std::move(items);
    for (const auto& item : items_) {
      cells_.emplace_back(CreateCell());
      cells_.back()->SetModel(int(cells_.size()) - 1, item);
    }
  }
  // Into the cells that are there; items beyond them are not shown.
  void RefreshItems(std::vector<TModel> items) {
    items_ = std::move(items);
    RefreshItems();
  }
  void RefreshItems() {
    for (std::size_t i = 0; i < std::min(cells_.size(), items_.size()); ++i) cells_[i]->SetModel(int(i), items_[i]);
  }

  const std::vector<engine::Ref<TCell>>& Cells() const { return cells_; }

 private:
  std::vector<TModel> items_;
  std::vector<engine::Ref<TCell>> cells_;

  BOOST_DESCRIBE_CLASS(SimpleListView, (), (content, cellTemplate), (), ())
};

}  // namespace ui
