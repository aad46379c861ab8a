/*
 * Creates titles under named children of a view and switches or destroys them together, passing
 * over handles that hold no node.
 */
#include "scene/shops/shop_views.h"

#include "actors/body/view_factory.h"

void ShopTitles::Add(Node* view, const std::string& root, const std::string& textKey) {
  if (view) titles.emplace_back(ViewFactory::CreateTitle(view->Child(root), textKey));
}

void ShopTitles::Show(bool isShown) {
  for (Handle<Node>& title : titles)
    if (title) title->SetActive(isShown);
}

void ShopTitles::Destroy() {
  for (Handle<Node>& title : titles)
    if (title) title->Destroy();
}
