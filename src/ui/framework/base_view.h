// The base of every window. Windows are made once and then only shown and hidden, so each keeps its state between two
// openings. On every opening OnShown runs first, then SetParameters.
#pragma once
#include "core/services/windows.h"
#include "engine/prefab.h"

class BaseView : public Component {
 public:
  Maybe<Node> blackBg;  // dims what lies behind
  std::string uiKey;
  bool escapeClose = true;

  virtual void SetParameters(const Parameters&) {}
  virtual void Escape() { Windows::Close(uiKey); }  // the back key
  virtual void Close() {}
  virtual void OnClosed() {}  // by its own button or the back key, after the hero was let go
  // Nothing calls it yet.
  void CloseObject() {
    if (blackBg) blackBg->Destroy();
  }
  FIELDS(blackBg, uiKey, escapeClose)
  OPERATIONS(Escape, Close)
};

// The interface's root: everything else hangs in its layers.
class UIRoot : public BaseView {
 public:
  static inline Handle<UIRoot> Instance;

  Handle<Node> scene;   // over things of the world: head bars, titles
  Handle<Node> window;  // windows
  Handle<Node> msg, top;

  void OnCreated() override;
  void OnDestroyed() override;
  MORE_FIELDS(BaseView, scene, window, msg, top)

 private:
  void UpdateLanguage();
};
