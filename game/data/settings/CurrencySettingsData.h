/*
 * Holds how each listed currency is shown, keyed by its type, and completes what the content
 * leaves empty.
 */
#pragma once

#include "engine/core/Ordered.h"
#include "engine/core/Texts.h"
#include "framework/data/ManagedDataRoot.h"
#include "game/data/ids/CurrencyType.h"

namespace keepfront {

struct CurrencyTypeData {
    // Left empty, it gets a default from Complete, such as recon for Reconnaissance.
    std::string sprite;
    LocalizedString name, description;
    FIELDS(sprite, name, description)
};

// How currencies present themselves.
class CurrencySettingsData : public ManagedData<CurrencySettingsData> {
public:
    // Complete adds no currency; one that the content leaves out has no entry here.
    OrderedMap<CurrencyType, CurrencyTypeData> currencies;
    FIELDS(currencies)

    const CurrencyTypeData& Get(CurrencyType type) const { return currencies.At(type); }

    void Complete();
};

}  // namespace keepfront
