#pragma once

#include <string>

#include "client/region/RegionActions.h"
#include "client/ui/view/ViewComponent.h"

struct RegionObjects;

struct RegionObjectProps : ReactiveViewLayer::GameObjectProperties {
  std::string regionObjectId;  // id of the row in RegionObjects
};

// An object in the home base that is not a building. It may be locked.
class RegionObjectView : public ReactiveViewLayer::View<RegionObjectProps> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentWillUnmount() override;

  static const std::string& LocatorOf(const RegionObjects& row);  // name of the locator where the object stands

 protected:
  virtual std::string TemplateOf(const RegionObjects& row) const;
  ReactiveViewLayer::Child<engine::SceneObject> regionObj{this, "RegionObj"};

 private:
  void HandleUnlockObjectTapped(const UnlockObjectTapped& action);
};
