#pragma once

#include "Platform/Vantle/Array.h"

#include <utility>

namespace Velmora {

// Lends the Mark of page objects to one phase of the analysis: all are 0 when it begins. A phase may call others that
// mark the same objects; when each ends, the marks are again as it found them.
template<class T>
class CMarks {
public:
    explicit CMarks(const Vtl::CArray<Vtl::CPtr<const T>>& objects) : objects(objects)
    {
        earlier.reserve(objects.size());
        for (const auto& object : objects)
            earlier.push_back(std::exchange(object->Mark, 0));
    }
    CMarks(const CMarks&) = delete;
    ~CMarks()
    {
        for (int i = objects.Size() - 1; i >= 0; --i)
            objects[i]->Mark = earlier[i];
    }

private:
    const Vtl::CArray<Vtl::CPtr<const T>> objects;
    Vtl::CArray<int> earlier;
};

}
