// The looks that a sprite can take. Each gives the picture's colour at this point, multiplied by its alpha.
uniform float time;
uniform float amount;
uniform float progress;
uniform vec4 glow;
uniform vec4 source; // takes a point of the picture to the page: corner and extent
uniform vec4 inked;  // what of the picture lies on the page: lower left and upper right corner
uniform vec2 size;   // of the picture, in world units
uniform vec2 up;     // the world's up, as a way across the picture

vec4 at(vec2 point)
{
    vec2 within = step(inked.xy, point) * step(point, inked.zw);
    return texture(pages, vec3(source.xy + point * source.zw, onPage.z)) * within.x * within.y;
}

vec4 plain() { return texture(pages, onPage); }
vec3 bare(vec4 seen) { return seen.rgb / max(seen.a, 0.001); }
float light(vec3 seen) { return dot(seen, vec3(0.299, 0.587, 0.114)); }

float random(vec2 cell) { return fract(sin(dot(cell, vec2(127.1, 311.7))) * 43758.5453); }

float noise(vec2 p)
{
    vec2 cell = floor(p), f = fract(p);
    f = f * f * (3 - 2 * f);
    return mix(mix(random(cell), random(cell + vec2(1, 0)), f.x), mix(random(cell + vec2(0, 1)), random(cell + vec2(1, 1)), f.x), f.y);
}

float clouds(vec2 p) { return noise(p) * 0.6 + noise(p * 2.1 + 7) * 0.3 + noise(p * 4.3 + 3) * 0.1; }

// A colour run of three, for a brightness.
vec3 ramp(float at, vec3 dark, vec3 middle, vec3 bright)
{
    return at < 0.5 ? mix(dark, middle, at * 2) : mix(middle, bright, at * 2 - 1);
}

#if EFFECT == FIRE
// Flames that climb from the silhouette in the flat colours of all our fire, over the picture that glows through.
vec4 look()
{
    vec2 p = shade;
    vec2 rise = up * 0.55;
    vec2 side = vec2(rise.y, -rise.x);
    vec2 world = p * size;
    float climbing = time * 2.6;
    float heat = 0;
    for (int i = 0; i < 6; i++)
    {
        float far = float(i) / 6;
        float sway = (noise(world * 5 + vec2(i, -climbing * 2)) - 0.5) * far * 0.9;
        heat = max(heat, at(p - rise * far + side * sway).a * (1 - far));
    }
    vec2 upWorld = normalize(up * size);
    float licks = clouds(world * 6 - upWorld * climbing * 2);
    float flame = heat * (0.45 + licks * 0.95) * min(1, 0.6 + amount * 0.4);
    vec3 fire = flame > 0.78 ? vec3(1, 0.886, 0.478) : flame > 0.56 ? vec3(1, 0.604, 0.18) : vec3(0.949, 0.278, 0.18);
    float burning = smoothstep(0.36, 0.4, flame);
    vec4 seen = at(p);
    float through = seen.a * smoothstep(0.2, 0.5, 1 - licks) * 0.8;
    vec3 glowing = bare(seen) * vec3(1.25, 0.85, 0.6);
    float alpha = max(seen.a, burning);
    return vec4(mix(mix(glowing, fire, burning), glowing, through) * alpha, alpha);
}
#endif

#if EFFECT == LIGHTNING
// Bolts that leap over the picture a dozen times a second, white at heart.
vec4 look()
{
    vec4 seen = at(shade);
    float beat = floor(time * 12);
    vec2 world = shade * size * 2.2 + random(vec2(beat, 3)) * 40;
    float bolt = 1;
    for (int i = 0; i < 2; i++)
    {
        vec2 way = world + i * 17;
        bolt = min(bolt, abs(clouds(way + clouds(way * 2.5) * 0.7) - 0.5));
    }
    float near = 0;
    for (int i = 0; i < 8; i++)
    {
        float angle = i * 0.785;
        near = max(near, at(shade + vec2(cos(angle), sin(angle)) * 0.07 / max(size, 0.1)).a);
    }
    float reach = max(seen.a, near) * step(random(vec2(beat, 9)), 0.85);
    float core = smoothstep(0.018, 0.01, bolt / amount) * reach;
    float halo = smoothstep(0.09, 0.02, bolt / amount) * reach;
    vec3 charged = mix(bare(seen), bare(seen) * vec3(0.5, 0.62, 1.1) + vec3(0, 0.02, 0.1), 0.75);
    vec3 shown = mix(mix(charged, vec3(0.353, 0.682, 0.91), halo), vec3(0.93, 0.99, 1), core);
    float alpha = max(seen.a, max(halo * 0.8, core));
    return vec4(shown * alpha, alpha);
}
#endif

#if EFFECT == FROZEN
// A block of ice: cold shades, cracked facets, rime along the upper edges.
vec4 look()
{
    vec4 seen = at(shade);
    vec2 world = shade * size * 4;
    vec2 cell = floor(world);
    float nearest = 9, second = 9, facet = 0;
    for (int x = -1; x <= 1; x++)
        for (int y = -1; y <= 1; y++)
        {
            vec2 other = cell + vec2(x, y);
            float far = length(other + vec2(random(other), random(other + 5)) - world);
            if (far < nearest) { second = nearest; nearest = far; facet = random(other + 11); }
            else second = min(second, far);
        }
    float crack = smoothstep(0.09, 0.05, second - nearest);
    float brightness = clamp(light(bare(seen)) * 0.75 + facet * 0.3, 0, 1);
    vec3 ice = ramp(brightness, vec3(0.12, 0.22, 0.45), vec3(0.353, 0.682, 0.91), vec3(0.87, 0.97, 1));
    ice = mix(ice, vec3(0.8, 0.95, 1), crack * 0.6);
    float rime = seen.a - at(shade + up * (0.07 + 0.05 * noise(world * 2)) ).a;
    ice = mix(ice, vec3(1), step(0.4, rime));
    return vec4(mix(bare(seen), ice, amount) * seen.a, seen.a);
}
#endif

#if EFFECT == METAL
// Polished steel in which a bright horizon wanders.
vec4 look()
{
    vec4 seen = plain();
    float brightness = light(bare(seen));
    float bend = brightness * 2.2 + shade.y * 1.6 + shade.x * 0.5;
    float band = 0.5 + 0.5 * sin(bend * 5 - time * 2);
    vec3 steel = ramp(clamp(brightness * 0.75 + band * 0.35, 0, 1), vec3(0.09, 0.11, 0.19), vec3(0.52, 0.58, 0.7), vec3(0.97, 0.99, 1));
    return vec4(mix(bare(seen), steel, amount) * seen.a, seen.a);
}
#endif

#if EFFECT == MYSTIC
// Turns within itself and glows violet and green.
vec4 look()
{
    vec2 middle = (inked.xy + inked.zw) / 2;
    vec2 off = shade - middle;
    float turn = sin(time * 2.4 + length(off) * 9) * 0.55 * amount * (1 - smoothstep(0.1, 0.6, length(off)));
    vec2 turned = vec2(off.x * cos(turn) - off.y * sin(turn), off.x * sin(turn) + off.y * cos(turn));
    vec2 point = middle + turned + (vec2(clouds(shade * 5 + time), clouds(shade * 5 - time)) - 0.5) * 0.09 * amount;
    vec4 seen = at(point);
    float spell = clouds(shade * size * 3 + vec2(time * 0.7, -time));
    vec3 shown = ramp(clamp(light(bare(seen)) * 0.8 + spell * 0.35, 0, 1), vec3(0.2, 0.07, 0.42), vec3(0.62, 0.3, 0.92), vec3(0.62, 1, 0.84));
    return vec4(mix(bare(seen), shown, amount * 0.8) * seen.a, seen.a);
}
#endif

#if EFFECT == LIQUID
// As if made of water: it wobbles, and light runs along it in flat patches.
vec4 look()
{
    vec2 flow = vec2(noise(shade * 5 + vec2(0, time * 1.7)), noise(shade * 5 + vec2(time * 1.3, 9))) - 0.5;
    vec4 seen = at(shade + flow * 0.2 * amount);
    float ripple = clouds(shade * size * 3.5 + flow * 3 + vec2(0, time));
    vec3 water = ramp(clamp(light(bare(seen)) * 0.8 + 0.12, 0, 1), vec3(0.09, 0.24, 0.55), vec3(0.3, 0.66, 0.93), vec3(0.56, 0.85, 0.98));
    water = mix(water, vec3(0.95, 1, 1), step(0.62, ripple) * 0.85);
    return vec4(mix(bare(seen), water, amount * 0.85) * seen.a, seen.a);
}
#endif

#if EFFECT == POSTERIZE
vec4 look()
{
    vec4 seen = plain();
    vec3 steps = floor(pow(bare(seen), vec3(0.8)) * 3 + 0.5) / 3;
    return vec4(mix(bare(seen), steps, amount) * seen.a, seen.a);
}
#endif

#if EFFECT == DISTORTION
// Waves run through it both ways.
vec4 look()
{
    vec2 wave = vec2(sin(shade.y * 14 + time * 2.5), sin(shade.x * 14 + time * 2.5));
    return at(shade + wave * 0.06 * amount);
}
#endif

#if EFFECT == GOLDEN
// Cast in our gold, with a glint that passes now and then.
vec4 look()
{
    vec4 seen = plain();
    float brightness = light(bare(seen));
    float band = 0.5 + 0.5 * sin(brightness * 7 + shade.y * 6 + shade.x * 2);
    vec3 gold = ramp(clamp(brightness * 0.85 + band * 0.25, 0, 1), vec3(0.42, 0.2, 0.06), vec3(1, 0.77, 0.19), vec3(1, 0.965, 0.86));
    float glint = abs(fract(time * 0.4) * 3 - 1 - (shade.x + shade.y * 0.5));
    gold = mix(gold, vec3(1), smoothstep(0.12, 0.06, glint) * 0.8);
    return vec4(mix(bare(seen), gold, amount) * seen.a, seen.a);
}
#endif

#if EFFECT == GREY
vec4 look()
{
    vec4 seen = plain();
    return vec4(mix(seen.rgb, vec3(light(seen.rgb)), amount), seen.a);
}
#endif

#if EFFECT == SHINE
vec4 look()
{
    vec4 seen = plain();
    float band = abs(progress * 1.9 - 0.2 - (shade.x + shade.y * 0.4));
    float shining = smoothstep(0.13, 0.11, band) * 0.7 + smoothstep(0.03, 0.02, abs(band - 0.18)) * 0.4;
    return vec4(mix(seen.rgb, glow.rgb * seen.a, shining * amount * glow.a), seen.a);
}
#endif
