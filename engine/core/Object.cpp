/*
 * Numbers objects, links each to a Life record that tells references when it is gone, and derives
 * class names from the runtime type.
 */
#include "engine/core/Object.h"

#include "engine/core/ProcessState.h"
#include "engine/core/TypeName.h"

#include <cstdlib>
#include <cxxabi.h>

namespace keepfront {

struct Ids {
    int32_t last = 0;
};
static ProcessState<Ids> ids;

Object::Object() : life(new Life{this, 1}), id(++ids->last) {}

Object::~Object() {
    EndLife();
    // The object is itself one holder, so the record stays until the last Ref has let go too.
    if (--life->holders == 0) delete life;
}

void Object::EndLife() { life->object = nullptr; }

std::string Object::ClassName() const { return TypeName(typeid(*this)); }

std::string FullTypeName(const std::type_info& type) {
    int status = 0;
    char* text = abi::__cxa_demangle(type.name(), nullptr, nullptr, &status);
    std::string name = status == 0 ? text : type.name();
    std::free(text);
    return name;
}

std::string TypeName(const std::type_info& type) {
    std::string name = FullTypeName(type);
    // The search runs backwards from the first <, so a::B<c::D> becomes B<c::D> and not D>.
    size_t arguments = name.find('<'), space = name.rfind("::", arguments);
    return space == std::string::npos ? name : name.substr(space + 2);
}

}  // namespace keepfront
