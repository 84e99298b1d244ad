#pragma once

#include <any>
#include <map>

namespace Velmora {

// What functions have found out about one thing, so that none has to look twice.
class CFindings {
public:
    // Calls the function the first time. Its arguments must be the same each time. The answer is valid as long as this.
    template<class T, class... TArguments>
    const T& Get(T (*find)(const TArguments&...), const TArguments&... arguments)
    {
        std::any& finding = findings[reinterpret_cast<CFunction>(find)];
        if (!finding.has_value())
            finding = find(arguments...);
        return *std::any_cast<T>(&finding);
    }

private:
    using CFunction = void (*)();
    std::map<CFunction, std::any> findings;
};

}
