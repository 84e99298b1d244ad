#pragma once

#include "Platform/Vantle/Object.h"

namespace Corvaine {

enum TRotationType { RT_Unknown = -1, RT_None = 0, RT_Clockwise = 1, RT_CounterClockwise = 2, RT_UpsideDown = 3 };

TRotationType CombineRotations(int a, int b); // the table of 3.120
TRotationType MirrorRotation(int a);          // -1 -1, 0 0, 1 2, 2 1, 3 3

class ITextOrientation : public virtual Vtl::IObject { // "Corvaine.TextOrientation"
public:
    int Rotation = RT_None; // direction part, first value: how upright text was turned to look as it does
    int Reflection = 0;     // direction part, second value; always 0
    int Direction = 0;      // the object's own value: 0 written in rows, 1 in columns (CJK), -1 unset
    bool operator==(const ITextOrientation& other) const; // the three values
    Vtl::CPtr<ITextOrientation> Clone() const;
    void CopyFrom(const Vtl::IObject& other) override;
};

}
