// What a rectangle overlaps.
//
// Two boxes lie apart exactly when one of their eight faces has the whole other box in front of it. So for each face
// we take the other box's corner that reaches deepest behind it, and measure how far that corner is in front of the
// face: its separation. One separation of 0 or more proves a gap. When all are negative the boxes overlap, and the face
// with the largest, the least penetration, is the shortest way out.
//
// `FindIncidentFace` and `Clip` go on from there to the stretch in which the boxes touch: the other box's face that
// looks most squarely at that face, cut to its length.
#include "game/battle/dungeon/navigation/geometry/Rectangle.h"

namespace {

/// A point this little outside a face still counts as inside.
constexpr float faceTolerance = 0.0001f;

/// The largest of four measures, and in `index` the first corner or face that has it.
template<class F> float LargestOfFour(int& index, F measure) {
    float largest = -std::numeric_limits<float>::infinity();
    index = 0;
    for (int i = 0; i < Rectangle::VerticesCount; ++i) {
        if (const float value = measure(i); value > largest) {
            largest = value;
            index = i;
        }
    }
    return largest;
}

bool RangesMeet(float a1, float a2, float b1, float b2) {
    return std::min(a1, a2) <= std::max(b1, b2) && std::min(b1, b2) <= std::max(a1, a2);
}

} // namespace

Vec2 Rectangle::GetSupport(Vec2 direction) const {
    // Of two that lie equally far, the first.
    const float alongX = direction.x * Width, alongY = direction.y * Height;
    const bool isUpper = alongY > 0, isRight = alongX > 0 || (alongX == 0 && isUpper);
    return {isRight ? Width / 2 : -Width / 2, isUpper ? Height / 2 : -Height / 2};
}

float Rectangle::FindAxisLeastPenetration(int& face, const Rectangle& a, const Rectangle& b) {
    // In the frame of b, where its corners are known. Opposite faces look opposite ways.
    const Vec2 normals[]{b.u_transpose * (a.u * a.m_normals[0]), b.u_transpose * (a.u * a.m_normals[1])};
    return LargestOfFour(face, [&](int i) {
        const Vec2 normal = i < 2 ? normals[i] : -normals[i - 2];
        const Vec2 onFace = b.GetWorldToShapePoint2D(a.worldVertices[i]);
        return dot(normal, b.GetSupport(-normal) - onFace);
    });
}

float Rectangle::FindAxisLeastPenetration(int& face, const Rectangle& a, Vec2 start, Vec2 end) {
    return LargestOfFour(face, [&](int i) {
        const Vec2 normal = a.m_normals[i];
        const Vec2 deeper = dot(end, normal) < dot(start, normal) ? end : start;
        return dot(normal, deeper - a.Corner(i));
    });
}

void Rectangle::FindIncidentFace(Face& found, const Rectangle& reference, const Rectangle& incident,
                                 int referenceFace) {
    const Vec2 normal = incident.u_transpose * (reference.u * reference.m_normals.at(referenceFace));
    int face;
    LargestOfFour(face, [&](int i) { return -dot(incident.m_normals[i], normal); });
    found = {incident.ToWorld(incident.Corner(face)), incident.ToWorld(incident.Corner(Next(face)))};
}

int Rectangle::Clip(Vec2 normal, float offset, Face& face) {
    const auto [first, second] = face;
    const float beyond1 = dot(normal, first) - offset, beyond2 = dot(normal, second) - offset;
    int kept = 0;
    if (beyond1 <= 0) face[kept++] = first;
    if (beyond2 <= 0) face[kept++] = second;
    if (beyond1 * beyond2 < 0) face[kept++] = first + (second - first) * (beyond1 / (beyond1 - beyond2));
    return kept;
}

bool Rectangle::RectangleToRectangle(const Rectangle& a, const Rectangle& b, int& face) {
    int faceOfA, faceOfB;
    const float separationOfA = FindAxisLeastPenetration(faceOfA, a, b);
    if (separationOfA >= 0) return false;
    const float separationOfB = FindAxisLeastPenetration(faceOfB, b, a);
    if (separationOfB >= 0) return false;
    face = faceOfB;

    // The bias keeps the choice from flickering between two faces that are about as good.
    constexpr float k_biasRelative = 0.95f, k_biasAbsolute = 0.01f;
    const bool aLeads = separationOfA >= separationOfB * k_biasRelative + separationOfA * k_biasAbsolute;
    const Rectangle& reference = aLeads ? a : b;
    const int referenceFace = aLeads ? faceOfA : faceOfB;
    Face touching;
    FindIncidentFace(touching, reference, aLeads ? b : a, referenceFace);
    const Vec2 from = MathFormula::OnPlane(reference.worldVertices[referenceFace]);
    const Vec2 to = MathFormula::OnPlane(reference.worldVertices[Next(referenceFace)]);
    const Vec2 along = (to - from).normalized();
    return Clip(-along, -dot(along, from), touching) >= 2 && Clip(along, dot(along, to), touching) >= 2;
}

bool Rectangle::RectangleToRectangle(const Rectangle& a, const Rectangle& b) {
    int face;
    return RectangleToRectangle(a, b, face);
}

bool Rectangle::RectangleToRectangle(const Rectangle& a, const Rectangle& b, Vec3& normal) {
    int face = -1;
    const bool overlaps = RectangleToRectangle(a, b, face);
    if (face >= 0) normal = b.GetWorldNormal(face);
    return overlaps;
}

bool Rectangle::CircleToRectangle(Vec3 center, float radius, const Rectangle& box, Vec3& normal) {
    box.lastTimeInsidePoints = NotInside;
    const Vec2 local = box.GetWorldToShapePoint2D(center);
    int face;
    const float gap = LargestOfFour(face, [&](int i) { return dot(box.m_normals[i], local - box.Corner(i)); });
    if (gap > radius) return false;
    normal = box.GetWorldNormal(face);
    if (gap < faceTolerance) {
        box.lastTimeInsidePoints = ConvertVector2To3(local);
        return true;
    }
    // Past an end of the face, the nearest point of the box is the corner there.
    const Vec2 from = box.Corner(face), to = box.Corner(Next(face));
    if (dot(local - from, to - from) <= 0) return DistSqr(local, from) <= radius * radius;
    if (dot(local - to, from - to) <= 0) return DistSqr(local, to) <= radius * radius;
    return true;
}

bool Rectangle::CircleToRectangle(Vec3 center, float radius, const Rectangle& box) {
    Vec3 normal;
    return CircleToRectangle(center, radius, box, normal);
}

bool Rectangle::PointToRectangle(Vec3 point, const Rectangle& box) {
    const Vec2 local = box.GetWorldToShapePoint2D(point);
    for (int i = 0; i < VerticesCount; ++i)
        if (dot(box.m_normals[i], local - box.Corner(i)) > faceTolerance) return false;
    return true;
}

int Rectangle::FirstFaceCrossed(Vec3 start, Vec3 end) const {
    for (int face = 0; face < VerticesCount; ++face)
        if (LineIntersectionLine(start, end, worldVertices[face], worldVertices[Next(face)])) return face;
    return -1;
}

Vec3 Rectangle::CrossingWithFace(Vec3 start, Vec3 end, int face) const {
    const Vec3 from = worldVertices.at(face), to = worldVertices[Next(face)];
    if (CrossProduct(end - start, to - from) != 0) return getLineIntersectionPoint(start, end, from, to);
    // The segment runs along the face: it meets it where the shared stretch begins.
    const Vec3 way = MathFormula::Flat(end - start);
    if (way == Vec3()) return start;
    return mix(start, end, std::min(dot(from - start, way), dot(to - start, way)) / way.lengthSquared());
}

bool Rectangle::EdgeIntersectionCheck(Vec3 start, Vec3 end, const Rectangle& box, Vec3& crossing) {
    const int face = box.FirstFaceCrossed(start, end);
    if (face >= 0) crossing = box.CrossingWithFace(start, end, face);
    return face >= 0;
}

bool Rectangle::LineIntersectionLine(Vec3 start1, Vec3 end1, Vec3 start2, Vec3 end2) {
    // Solves start1 + t * way1 == start2 + u * way2. Crossing both sides with one way leaves the other's share.
    const Vec3 way1 = end1 - start1, way2 = end2 - start2, offset = start2 - start1;
    const float turn = CrossProduct(way1, way2);
    if (turn == 0) {
        const bool onOneLine = CrossProduct(offset, way1) == 0 && CrossProduct(offset, way2) == 0;
        return onOneLine && RangesMeet(start1.x, end1.x, start2.x, end2.x) &&
               RangesMeet(start1.z, end1.z, start2.z, end2.z);
    }
    const float t = CrossProduct(offset, way2) / turn, u = CrossProduct(offset, way1) / turn;
    return t >= 0 && t <= 1 && u >= 0 && u <= 1;
}

Vec3 Rectangle::getLineIntersectionPoint(Vec3 start1, Vec3 end1, Vec3 start2, Vec3 end2) {
    const Vec3 way1 = end1 - start1, way2 = end2 - start2;
    const float turn = CrossProduct(way1, way2);
    return turn == 0 ? Vec3() : start1 + way1 * (CrossProduct(start2 - start1, way2) / turn);
}
