#pragma once

#include "engine/core/Enum.h"
#include "engine/core/Fields.h"
#include "engine/core/Ordered.h"

#include <string>

namespace keepfront {

// From back to front.
ENUM(LayerId, None = -1, Background, GameHUD, GameHUDLeft, GameHUDRight, FullScreenView, SpecialReward,
     LocalView, OverlayHUD, OnBoardMessages, TooltipSystem, ThreatReport, Ftues, Menu, SubMenu, Tooltips,
     Pause, Loading)

struct LayerRecord {
    bool isOverlay = false;       // dims what lies under its view
    bool isRaycastTarget = true;  // its views take the pointer
    FIELDS(isOverlay, isRaycastTarget)
};

// What is known of a view before it is opened.
struct ViewInfo {
    std::string viewID;                        // its name, from which the id is made
    std::string view;                          // its template; otherwise "views/" and its name
    LayerId layerID = LayerId::None;           // each holds one view: a new one sends the old one away
    bool isDialog = false;                     // stands above all layers, beside any number of others
    bool isAlwaysLast = false;                 // a dialog above all others
    bool persistent = false;                   // is put away rather than destroyed, and comes back as it was
    bool unloadUnusedAssetsOnDestroy = false;  // of those that ResourceViewLoader makes
    std::string loadType;                      // a word for tools
    FIELDS(view, layerID, isDialog, isAlwaysLast, persistent, unloadUnusedAssetsOnDestroy, loadType)

    // The order of a list of views: by layer, dialogs last, then by name. Below 0: `a` comes first.
    static int32_t Compare(const ViewInfo& a, const ViewInfo& b);

    int32_t ViewID() const;
    std::string ViewPath() const { return view.empty() ? "views/" + viewID : view; }
};

// content/views.json
struct ViewRegistrar {
    OrderedMap<LayerId, LayerRecord> layers;  // only those that differ from the others
    OrderedMap<std::string, ViewInfo> views;
    FIELDS(layers, views)

    static ViewRegistrar Load();
};

}  // namespace keepfront
