// The letters by language, in the order in which players choose one.
#include "world/letters.h"

namespace server {
namespace {

constexpr LetterText chinese[] = {
    {"賽場見！", "看到你的廐舍愈來愈熱鬧，真替你高興。我稍後會報名一場GII，終點線見！"},
    {"請教訓練心得", "你的露瑪狀態真好，平時是先練速度還是先練力量？有空在聊天室告訴我吧。"},
    {"我是她的粉絲 ⭐", "我一直留意{lumar}，她起步時的眼神特別有氣勢。下次出賽記得告訴我，我一定到場打氣。"},
    {"雨地小秘密 ☔", "下雨天報名之前，先看看露瑪的雨地能力。這是我輸了很多場才學會的，你欠我一杯奶茶啦 😄"},
    {"救命，廐舍爆滿了！", "每一位我都捨不得，結果連走廊都站滿了露瑪。你是怎樣決定跟誰道別的？"},
    {"只輸一個鼻位 📸", "那場的重溫我看了十一次，她還是輸了。快告訴我，你也試過這樣。"},
    {"沙圈十分鐘", "我最喜歡的不是衝線，而是開跑前在沙圈的十分鐘：人人都覺得自己會贏。你呢？"},
    {"我的幸運襪子 🧦", "有一次穿錯襪子，結果贏了，現在我每場都不敢換。露瑪們開始投訴了……你有沒有幸運物？"},
    {"送你一個貼士", "出賽前先砌好一條相同標記的直線，標記着火的話，她會跑得特別快。不用謝，下次讓我一個馬位就好。"},
    {"新同學來了", "我剛招募了一位新露瑪，她說總有一天要贏{lumar}。我叫她先去排隊 😂"},
    {"有空來聊天室坐坐", "兩場賽事之間，我通常都在聊天室。過來打個招呼吧，我們比閘箱裏的露瑪友善得多！"},
    {"恭喜恭喜 🎉", "入直路之後，我一直站着看到衝線。跑得太精彩了！", true},
    {"留一點給我們！🏆", "你的露瑪贏得真漂亮，下次可不可以讓一讓我們？說笑的，實至名歸！", true},
    {"你是怎樣做到的？", "那場的重溫我看了三次，還是看不出她的秘訣。我要回去加緊操練，下次再向你討教！", true},
};

constexpr LetterText english[] = {
    {"See you at the races!", "Your stable looks busier every day. I'm off to enter a GII, so save me a place at the rail!"},
    {"A question about training",
     "Your Lumars are in splendid shape. Do you work on Speed first, or on Staminar? Tell me in the chat!"},
    {"I'm a fan ⭐",
     "I've had my eye on {lumar} for a while: there's something about the way she looks down the track. Tell me when she "
     "races next and I'll come and cheer."},
    {"A secret for wet days ☔",
     "Before you enter in the rain, look at her Rainy skill. It took me a lot of lost races to work that out, so you owe me "
     "a cup of tea 😄"},
    {"Help, I'm out of space!",
     "I can't part with any of them, and now there are Lumars standing in the corridor. How do you decide who has to go?"},
    {"Beaten by a nose 📸",
     "I've watched the replay eleven times. She still loses. Please tell me that this happens to you, too."},
    {"Ten minutes before the start",
     "My favourite part isn't the finish, it's the parade before the race, when everybody is sure to win. What's yours?"},
    {"My lucky socks 🧦",
     "I wore odd socks once and won. Now I don't dare to change them, and the Lumars have begun to complain. Do you have a "
     "lucky charm?"},
    {"A little tip",
     "Finish a line of the same mark on the training board right before a race: the mark catches fire, and she flies. You're "
     "welcome. Just leave me half a length next time."},
    {"Meet the new girl",
     "I've just recruited somebody new. She says that she'll beat {lumar} one day. I told her to get in the queue 😂"},
    {"Come and say hello",
     "I'm usually in the chat between two races. Drop in! We're much friendlier than our Lumars at the gate."},
    {"What a finish! 🎉", "I stood up for the whole home straight, and so did my Lumars. Well done!", true},
    {"Leave some for us! 🏆", "What a win! Next time it's our turn, isn't it? Just kidding, you've earned it!", true},
    {"How did you do that?",
     "I've watched that race three times, and I still can't see how she does it. I'm off to train!", true},
};

constexpr LetterText simplified[] = {
    {"赛场见！", "看到你的廐舍越来越热闹，真为你高兴。我待会儿会报名一场GII，终点线见！"},
    {"请教训练心得", "你的露瑪状态真好，平时是先练速度还是先练力量？有空在聊天室告诉我吧。"},
    {"我是她的粉丝 ⭐", "我一直在关注{lumar}，她起跑时的眼神特别有气势。下次出赛记得告诉我，我一定去加油。"},
    {"雨地小秘密 ☔", "下雨天报名之前，先看看露瑪的雨地能力。这是我输了好多场才学会的，你欠我一杯奶茶 😄"},
    {"救命，廐舍装不下了！", "每一位我都舍不得，现在连走廊里都站着露瑪。你是怎么决定跟谁道别的？"},
    {"鼻差惜败 📸", "那场回放我看了十一遍，她还是输了。快告诉我，你也有过这种经历。"},
    {"开跑前的十分钟", "我最喜欢的不是冲线，而是开跑前在沙圈的十分钟：每个人都觉得自己会赢。你呢？"},
    {"我的幸运袜子 🧦", "有一次穿错了袜子，结果赢了，现在每场都不敢换。露瑪们已经开始抗议了……你有幸运物吗？"},
    {"送你一个小技巧", "出赛前先凑好一条相同标记的直线，标记着火的话，她会跑得特别快。不用谢，下次让我半个马身就行。"},
    {"新同学来了", "我刚招募了一位新露瑪，她说总有一天要赢{lumar}。我让她先去排队 😂"},
    {"有空来聊天室坐坐", "两场比赛之间，我一般都在聊天室。过来打个招呼吧，我们可比闸箱里的露瑪友善多了！"},
    {"恭喜恭喜 🎉", "进了直道，我就一直站着看到冲线。跑得太精彩了！", true},
    {"给我们留一点！🏆", "你的露瑪赢得真漂亮，下次能不能让让我们？开玩笑的，实至名归！", true},
    {"你是怎么做到的？", "那场回放我看了三遍，还是没看出她的秘诀。我回去加练，下次再向你讨教！", true},
};

constexpr LetterText japanese[] = {
    {"レースで会いましょう！", "厩舎がどんどんにぎやかになっていますね。私もこれからGIIに登録します。ゴール前で会いましょう！"},
    {"トレーニングについて", "いつも調子が良さそうですね。スピードとスタミナ、どちらから鍛えていますか？チャットで教えてください。"},
    {"ファンになりました ⭐", "{lumar}さん、前から気になっていました。スタート前のあの目が好きなんです。次に走るときは教えてくださいね。応援に行きます！"},
    {"雨の日の秘密 ☔", "雨の日は、登録の前に「雨」の能力を見てみてください。何度も負けて、やっと気づきました。お礼はお茶1杯でいいですよ 😄"},
    {"助けて、満員です！", "誰ともお別れできなくて、とうとう廊下にまで露瑪が立っています。送り出す子は、どうやって決めていますか？"},
    {"ハナ差でした 📸", "リプレイを11回見ました。何回見ても負けています。こういうこと、ありますよね？あると言ってください。"},
    {"スタート前の10分", "いちばん好きなのはゴールではなく、レース前のパドックです。あのときだけは、みんな自分が勝つと信じていますから。あなたは？"},
    {"幸運の靴下 🧦", "左右ちがう靴下で勝ってしまい、それから替えられません。露瑪たちから苦情が出ています。ゲンかつぎ、していますか？"},
    {"ちょっとしたコツ", "レースの直前に、同じマークで一直線をそろえてみてください。マークが燃えて、飛ぶように走ります。お礼に、次は半馬身ゆずってくださいね。"},
    {"新入りです", "新しい露瑪を迎えました。いつか{lumar}さんに勝つそうです。まずは列に並ぶように言っておきました 😂"},
    {"チャットで会いましょう", "レースの合間は、だいたいチャットにいます。気軽に声をかけてください。ゲートの中の露瑪たちより、ずっとやさしいですよ！"},
    {"おめでとうございます 🎉", "最後の直線は、思わず立ち上がって見ていました。見事な勝利でした！", true},
    {"少し残してください！🏆", "強すぎます。次は私たちに勝たせてくださいね。冗談です。本当におめでとうございます！", true},
    {"どうやったんですか？", "あのレースを3回見直しても、強さの秘密がわかりません。うちも、もっと鍛えてきます！", true},
};

constexpr LetterText spanish[] = {
    {"¡Nos vemos en la pista!",
     "Tu establo está cada día más animado. Voy a inscribirme en una GII, ¡guárdame un lugar junto a la meta!"},
    {"Una pregunta", "Tus Lumars están en plena forma. ¿Entrenas primero la Velocidad o la Resistencia? ¡Cuéntame en el chat!"},
    {"Soy fan ⭐",
     "Hace tiempo que sigo a {lumar}: me encanta cómo mira la pista antes de salir. Avísame cuándo corre y voy a animarla."},
    {"Un secreto para la lluvia ☔",
     "Antes de inscribirla en un día de lluvia, mira su habilidad de Lluvia. Perdí muchas carreras hasta darme cuenta, así "
     "que me debes un café 😄"},
    {"¡Auxilio, no hay espacio!",
     "No puedo despedirme de nadie, y ya hay Lumars parados en el pasillo. ¿Cómo decides a quién dejar ir?"},
    {"Por una nariz 📸", "Vi la repetición once veces. Sigue perdiendo. Por favor, dime que a ti también te pasa."},
    {"Diez minutos antes",
     "Lo que más me gusta no es la meta, sino el desfile antes de la carrera, cuando todos creen que van a ganar. ¿Y a ti?"},
    {"Mis calcetines de la suerte 🧦",
     "Una vez corrimos con calcetines distintos y ganamos. Ahora no me atrevo a cambiarlos, y mis Lumars ya se quejan. "
     "¿Tienes algún amuleto?"},
    {"Un pequeño truco",
     "Completa una línea con la misma marca en el tablero justo antes de correr: la marca se enciende y ella vuela. De nada. "
     "La próxima vez déjame medio cuerpo."},
    {"Hay alguien nuevo en casa",
     "Acabo de reclutar a un Lumar que dice que algún día le va a ganar a {lumar}. Le dije que se pusiera en la fila 😂"},
    {"Pásate a saludar",
     "Entre carrera y carrera suelo estar en el chat. ¡Ven cuando quieras! Somos mucho más amables que nuestros Lumars en la "
     "salida."},
    {"¡Qué final! 🎉", "Vi toda la recta final de pie, y mis Lumars también. ¡Felicidades!", true},
    {"¡Déjanos alguna! 🏆", "¡Qué victoria! La próxima nos toca a nosotros, ¿no? Es broma, ¡te la ganaste!", true},
    {"¿Cómo lo hiciste?",
     "Vi esa carrera tres veces y sigo sin entender cómo lo hace. ¡Me voy a entrenar!", true},
};

constexpr std::span<const LetterText> all[] = {chinese, english, simplified, japanese, spanish};

}  // namespace

std::span<const LetterText> lettersIn(int language) { return all[language - 1]; }

}  // namespace server
