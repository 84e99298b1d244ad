#pragma once

#include "Shadows/ShadowContextObjects.h"

namespace Velmora {

// How firmly the objects of a context belong to the page's own content: the items of the text kernel, the boxes and
// conglomerates of separators, tables, charts, pictures, text blocks and vertical lines.
class CShadowObjectWeights {
public:
    // Undefined, and so below every threshold: nothing speaks for the object.
    template<class T>
    CQuality operator[](const T& object) const
    {
        const auto found = weights.find(getKey(object));
        return found != weights.end() ? found->second : CQuality::UndefinedQuality;
    }
    template<class T>
    void Set(const T& object, CQuality weight)
    {
        weights[getKey(object)] = weight;
    }

private:
    // What lies on the page is known by its area, whichever of its classes it is met as.
    static const void* getKey(const CRectangularArea& area) { return &area; }
    template<class T>
    requires(!std::is_base_of_v<CRectangularArea, T>) static const void* getKey(const T& object) { return &object; }

    std::unordered_map<const void*, CQuality> weights;
};

CShadowObjectWeights WeighShadowContextObjects(const CPagePtr& page, const CShadowContextObjects& context);

}
