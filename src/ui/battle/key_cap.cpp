#include "engine/input.h"
#include "engine/prefab.h"
#include "engine/ui/text.h"

// Names the key that does what a control on the screen does. Who plays with his fingers doesn't see it.
class KeyCap : public Component {
 public:
  int keyCode = 0;
  Handle<Text> keyName;

  void OnShown() override { keyName->text = Input::KeyName(Key(keyCode)); }
  void LateUpdate() override { node->alpha = Input::UsesFingers() ? 0 : 1; }

  FIELDS(keyCode, keyName)
};

COMPONENT(KeyCap);
