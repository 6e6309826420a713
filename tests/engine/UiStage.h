#pragma once

#include "engine/input/Input.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Controls.h"
#include "engine/ui/RectTransform.h"
#include "tests/Stage.h"

namespace keepfront {

// An element that is seen as nothing but catches the pointer.
struct Pane : Graphic {
    Vector2 content{0};
    void Fill(UiMesh&) const override {}
    Vector2 PreferredSize(float) const override { return content; }
    FIELDS_OF(Graphic, content)
};

// An interface of 1280 x 720 units on a screen of as many pixels, and a player.
struct UiStage : Stage {
    Canvas* canvas = Add<Canvas>();

    // Places are measured from the lower left corner of the parent, or of the screen.
    RectTransform& AddRect(Rect place, Transform* parent = nullptr, const char* name = "element") {
        SceneObject* object = SceneObject::Create(name, parent ? parent : &canvas->GetTransform());
        auto* rect = object->Add<RectTransform>();
        rect->SetInsetAndSizeFromParentEdge(RectTransform::Edge::Left, place.x, place.width);
        rect->SetInsetAndSizeFromParentEdge(RectTransform::Edge::Bottom, place.y, place.height);
        return *rect;
    }
    template <class T>
    T* AddElement(Rect place, Transform* parent = nullptr) {
        SceneObject& object = AddRect(place, parent, TypeName(typeid(T)).c_str()).GetObject();
        object.Add<Pane>();
        return object.Add<T>();
    }

    void Tap(Vector2 at, int finger = 0) {
        Input::TellTouch(finger, TouchPhase::Began, at);
        Input::TellTouch(finger, TouchPhase::Ended, at);
    }
    void Click(Vector2 at, int button = 0) {
        Input::TellMouse(at);
        Input::TellMouseButton(button, true);
        Input::TellMouseButton(button, false);
    }
    void Press(Key key) {
        Input::Tell(key, true);
        Input::Tell(key, false);
    }
};

}  // namespace keepfront
