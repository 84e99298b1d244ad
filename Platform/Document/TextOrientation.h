#pragma once

#include "Platform/Vantle/Object.h"

namespace Corvaine {

// How upright text was turned to look as it does. The same codes turn images: a page turned by 2 shows text of
// rotation 1 upright.
enum TRotationType { RT_Unknown = -1, RT_None = 0, RT_Clockwise = 1, RT_CounterClockwise = 2, RT_UpsideDown = 3 };

// Both turns, one after the other. Takes the codes 0 to 3.
TRotationType CombineRotations(int a, int b);
// The rotation as a mirror shows it. Takes the codes -1 to 3.
TRotationType MirrorRotation(int a);

class ITextOrientation : public virtual Vtl::IObject { // "Corvaine.TextOrientation"
public:
    int Rotation = RT_None;
    int Reflection = 0; // always 0
    int Direction = 0;  // 0 written in rows, 1 in columns (Chinese, Japanese, Korean), -1 unset

    bool operator==(const ITextOrientation& other) const;
    Vtl::CPtr<ITextOrientation> Clone() const;
    void CopyFrom(const Vtl::IObject& other) override;
};

}
