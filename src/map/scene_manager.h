// What the ground does: burning, wet, muddy and frozen cells.
#pragma once

class SceneManager {
 public:
  static void Init() {}
  static void UpdateLogic() {}
  static void Clear() {}
};
