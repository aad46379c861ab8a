#include "engine/ui/image.h"
#include "net/services/ads_manager.h"

// The pictures of something that an advert pays for are grey while there is none to watch.
class AdvertMark : public Component {
 public:
  void OnShown() override { Update(); }
  void Update() override {
    for (Image* picture : node->GetAll<Image>()) picture->grey = !AdsManager::Instance()->IsLoaded();
  }
};
COMPONENT(AdvertMark);
