// Colours are multiplied by their alpha everywhere here.
in vec2 onPage;
flat in float layer;
in vec4 tint;
SHADE in vec2 shade;

uniform sampler2DArray pages;

out vec4 color;

vec4 look();

#if EFFECT == NONE
// Pictures and letters alike: what the page holds is scaled and shifted, which leaves pictures as they are and turns
// a letter's distances into its shape.
vec4 look()
{
    return clamp(texture(pages, vec3(onPage, layer)) * shade.x + shade.y, 0, 1);
}
#endif

#if COVERS > 0
// The shapes that decide what stays visible: masks among the sprites, and clipping in the interface.
in vec3 onCover[COVERS];
uniform sampler2DArray coverPages[COVERS];
uniform vec4 coverSource[COVERS];   // where on the page: corner and extent
uniform vec4 coverCuts[2 * COVERS]; // for each side: where its edges end in place, and on the page
uniform vec2 coverKind[COVERS];     // layer; 1 for clipping, 0 for masks
uniform vec2 masked;                // what the masks leave where they are not, and what they add where they are

float cut(float at, vec4 cuts)
{
    if (at < cuts.x) return at / cuts.x * cuts.z;
    if (at > cuts.y) return 1 - (1 - at) / (1 - cuts.y) * (1 - cuts.w);
    return mix(cuts.z, cuts.w, (at - cuts.x) / (cuts.y - cuts.x));
}

float coverAt(sampler2DArray page, int i)
{
    vec2 at = onCover[i].xy / onCover[i].z;
    vec2 edge = clamp(min(at, 1 - at) / max(fwidth(at), 1e-5) + 0.5, 0, 1);
    vec2 source = coverSource[i].xy + coverSource[i].zw * vec2(cut(at.x, coverCuts[2 * i]), cut(at.y, coverCuts[2 * i + 1]));
    return edge.x * edge.y * texture(page, vec3(source, coverKind[i].x)).a;
}

float covered()
{
    float clipped = 1, inside = 0;
#define COVER(i) { float a = coverAt(coverPages[i], i); clipped *= mix(1, a, coverKind[i].y); inside = max(inside, a * (1 - coverKind[i].y)); }
    COVER(0)
#if COVERS > 1
    COVER(1)
#endif
#if COVERS > 2
    COVER(2)
#endif
#if COVERS > 3
    COVER(3)
#endif
    return clipped * (masked.x + masked.y * inside);
}
#endif

void main()
{
#if EFFECT == DISTANT || EFFECT == DYED || EFFECT == WET || EFFECT == SNOWY
    color = look();
#else
    color = look() * tint;
#endif
#if COVERS > 0
    color *= covered();
#endif
}
